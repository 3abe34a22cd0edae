import { DeviceError } from '@/platform/device/DeviceError'
import { ignore } from '@/utils/async'
// As raw text: the framework's compiler would rename the tags in its selectors.
import styles from './sheet.css?raw'

export interface Sheet {
  title: string
  /** What is being handed over, in a sentence. */
  says: string
  /** Something to choose or type; the sheet resolves with its value. */
  field?: {
    label: string
    /** The text of each choice, by its value. */
    options?: Record<string, string>
    /** Offers to fill the field from a picture. */
    readPicture?: (file: File) => Promise<string | undefined>
  }
  picture?: string
}

const LONGEST_VALUE = 2000

/** Tells the sandbox's server of a call, where tests read it with `deviceCalls`. */
export async function record(name: string, payload: object = {}) {
  await fetch('/sandbox/device-calls', { method: 'POST', body: JSON.stringify({ name, payload }) }).catch(ignore)
}

export function element<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  properties: Partial<HTMLElementTagNameMap[Tag]> = {},
  ...children: (Node | string)[]
) {
  const created = document.createElement(tag)
  Object.assign(created, properties)
  created.append(...children)
  return created
}

function createField({ label, options }: NonNullable<Sheet['field']>) {
  if (!options) return element('input', { ariaLabel: label, placeholder: label })
  const choices = Object.entries(options).map(([value, text]) => element('option', { value }, text))
  return element('select', { ariaLabel: label }, ...choices)
}

function createPicturePicker(read: (file: File) => Promise<string | undefined>, target: { value: string }) {
  const picker = element('input', { type: 'file', accept: 'image/*', ariaLabel: '选择图片' })
  picker.addEventListener('change', async () => {
    const file = picker.files?.[0]
    if (file) target.value = (await read(file).catch(ignore)) ?? ''
  })
  return picker
}

function foldedFields(payload: object) {
  const rows = Object.entries(payload).flatMap(([key, value]) => {
    const text = typeof value === 'string' ? value : (JSON.stringify(value) ?? '')
    return [element('dt', {}, key), element('dd', {}, text.slice(0, LONGEST_VALUE))]
  })
  return rows.length > 0 ? element('details', {}, element('summary', {}, '原始参数'), element('dl', {}, ...rows)) : ''
}

/** Shows what the app would hand to the phone, and lets the user decide how that goes. */
export async function handOver(name: string, payload: object, { title, says, field, picture }: Sheet) {
  await record(name, payload)

  const input = field && createField(field)
  const buttons = ['失败', '取消', '成功'].map((outcome) =>
    element('button', { value: outcome, autofocus: !input && outcome === '成功' }, outcome),
  )
  const sheet = element(
    'dialog',
    { className: 'sandbox-sheet', ariaLabel: `模拟手机：${title}` },
    element('style', {}, styles),
    element('small', {}, '模拟手机'),
    element('h2', {}, title),
    element('p', {}, says),
    picture ? element('img', { src: picture, alt: title }) : '',
    input ?? '',
    input && field.readPicture ? createPicturePicker(field.readPicture, input) : '',
    foldedFields(payload),
    element('form', { method: 'dialog' }, ...buttons),
  )
  document.body.appendChild(sheet).showModal()
  await new Promise((resolve) => sheet.addEventListener('close', resolve))
  sheet.remove()

  if (sheet.returnValue === '成功') return input?.value ?? ''
  throw sheet.returnValue === '失败' ? new DeviceError(`${name}:fail`, -1) : new DeviceError(`${name}:fail cancel`, -2)
}
