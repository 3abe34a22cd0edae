/*
 * Draws a form for each control of an area and runs the control when its form is posted. The
 * server derives the inputs from the control's fields; the script in the page turns them back into
 * one JSON object, posts it to the form's action and shows the message that returns. After a run,
 * and when the window gains focus, the script fetches the page again and replaces the inputs whose
 * markup has changed.
 */
import { html } from 'hono/html'
import { asRecord } from '@/utils/loose'
import { AREAS, control, controls, type Control, type Field } from '../core/controls'
import { resetState } from '../core/state'
import { web } from '../core/web'

control('account/reset', 'Put everything back to the seed data; this signs everybody out', {}, resetState)

// Both parts of the path make up the key: a post to /sandbox/account/reset runs 'account/reset'.
// An unknown key is passed on to later routes.
web.post('/sandbox/:area/:name', async (context, next) => {
  const { area, name } = context.req.param()
  const found = controls.get(`${area}/${name}`)
  if (!found) return next()
  const result = await found.run(asRecord(await context.req.json().catch(() => ({}))) as never)
  // A number is shown to the user, so 12 gives "Done: no. 12"; any other result is reduced to
  // "Done".
  return context.json({ msg: typeof result === 'number' ? `Done: no. ${result}` : 'Done' })
})

/** A select and a textarea hold JSON. */
function inputOf(name: string, field: Field<unknown>) {
  if ('options' in field) {
    // The page parses the chosen value as JSON, which keeps its type: 5 comes back as a number and
    // "5", with its quotes, as a string.
    const options = field
      .options()
      .map(([value, text]) => html`<option value="${JSON.stringify(value)}">${text}</option>`)
    return html`<select name="${name}">
      ${options}
    </select>`
  }
  // The type of the start value picks the input, and thereby how `valueOf` in the page reads it: a
  // checkbox as a boolean, a textarea or number as JSON, and text as typed.
  const { start } = field
  if (typeof start === 'boolean') return html`<input name="${name}" type="checkbox" ${start ? 'checked' : ''} />`
  if (typeof start === 'object') return html`<textarea name="${name}" required>${JSON.stringify(start)}</textarea>`
  return html`<input
    name="${name}"
    value="${start}"
    ${typeof start === 'number' ? html`type="number" required` : ''}
  />`
}

function formOf(name: string, { description, fields }: Control) {
  // Takes the `whenNone` of the first field without any options. It stands in for the inputs and
  // the button, so the form offers no run until there is something to choose.
  const [lack] = Object.values(fields).flatMap((field) =>
    'options' in field && field.options().length === 0 ? [field.whenNone] : [],
  )
  const inputs = Object.entries(fields).map(
    ([key, field]) => html`<label>${field.label} ${inputOf(key, field)}</label>`,
  )
  // The span is drawn in either case because the script pairs the forms by it. The output stays
  // outside, so that a redraw does not wipe the message.
  return html`<form action="/sandbox/${name}" aria-label="${name}">
    <p><b>${description}</b> <small>${name.split('/')[1]}</small></p>
    <span>${lack ? html`<i>${lack}</i>` : html`${inputs} <button>Run</button>`}</span> <output></output>
  </form>`
}

/**
 * The slash ends the area's name: without it, 'live' would also take in a control named
 * 'lively/start'.
 */
export const controlsOf = (area: keyof typeof AREAS) =>
  html`<details>
    <summary>${AREAS[area]}</summary>
    ${[...controls].filter(([name]) => name.startsWith(`${area}/`)).map(([name, found]) => formOf(name, found))}
  </details>`

/**
 * Forms are compared by position, so a redraw relies on their number and order staying the same.
 * An empty select, textarea or number becomes undefined, which `JSON.stringify` leaves out of the
 * request.
 */
export const runControls = html`<script>
  const inputsIn = (page) => [...page.querySelectorAll('form > span')]
  const served = inputsIn(document).map((inputs) => inputs.innerHTML)

  // The choices follow the state of the server. A form that would be drawn as before keeps what has been typed.
  async function redraw() {
    const page = new DOMParser().parseFromString(await (await fetch('/sandbox/')).text(), 'text/html')
    const shown = inputsIn(document)
    inputsIn(page).forEach(({ innerHTML }, at) => {
      if (innerHTML !== served[at]) shown[at].innerHTML = served[at] = innerHTML
    })
  }

  function valueOf({ type, value, checked }) {
    if (type === 'checkbox') return checked
    return type === 'text' ? value : value ? JSON.parse(value) : undefined
  }

  async function run(form) {
    const input = Object.fromEntries([...form.querySelectorAll('[name]')].map((field) => [field.name, valueOf(field)]))
    const { msg } = await (await fetch(form.action, { method: 'POST', body: JSON.stringify(input) })).json()
    await redraw()
    return msg
  }

  addEventListener('focus', redraw)
  addEventListener('submit', async (event) => {
    event.preventDefault()
    const output = event.target.querySelector('output')
    output.value = ''
    output.value = await run(event.target).catch((error) => error.message)
  })
</script>`
