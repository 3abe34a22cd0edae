/*
 * Runs `useTableForm` in a test page while `phone.server` answers its requests. The first two
 * tests use tables with `live: false`; the others share `open`, which sets up a broadcast's table
 * for a customer with three relatives. Most of them type a name or number, settle it, and compare
 * what `settleName` resolved with and what the form then holds. A false there is often the
 * expected result, as it reports that the form has changed with the person.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { describe, expect, it, vi } from 'vitest'
import type { ShareTableInfo } from '@/api/types/share'
import { storage } from '@/platform/storage'
import { useTableForm } from './useTableForm'

it("knows the customer's own ID number whether its X is small or not, and keeps the relation without the family", async () => {
  storage.set('Authorization', 'token')
  // The family entry says relation 0 and the table says 2, so 0 proves that the two spellings of
  // the X matched. It also shows that a relation of 0 is not mistaken for a missing one. Once the
  // request fails, the table's own 2 is the fallback.
  phone.server = () => ({ body: { data: [{ id: 1, relation: 0, id_card: '33010219580312002X' }] } })
  const { result: table } = inPage(() => useTableForm({ id: 7, relation: 2, info_json: '[]' }, { live: false }))
  table.enterIdCard('33010219580312002x')
  expect(await table.findRelation()).toBe(0)
  phone.server = () => ({ errMsg: 'request:fail' })
  expect(await table.findRelation()).toBe(2)
})

it.each([
  [true, false],
  [false, '请填写正确手机号'],
])(
  "checks nothing that only staff could change: with a locked table %s, a receiver's landline gives %s",
  (locked, problem) => {
    // The person's own phone is a mobile number, which leaves the receiver's landline as the one
    // phone to object to.
    const address = { name: '李', phone: '0571-88886666', region: '浙江省', address: '文三路' }
    const info = { id: 7, name: '李', phone: '13800000001', age: 30, info_json: '[]', address }
    const { result: table } = inPage(() => useTableForm(info, { live: false, locked }))
    expect(table.problem()).toBe(problem)
    table.receiver.phone = '13800000001'
    // A locked table gives false, an unlocked one whatever falsy value its last check returns,
    // hence the loose comparison.
    expect(table.problem()).toBeFalsy()
  },
)

describe("a broadcast's table", () => {
  // Each record gets a different answer, so that one word tells whose sign data the form holds.
  const signData = (answer: string) => JSON.stringify([{ question: '过敏史', multiple: true, input: [answer] }])
  const own = { name: '李秀英', id_card: '330102195803120020', relation: 0, info_json: signData('青霉素') }
  const father = { id: 2, name: '李福生', id_card: '330102193003120013', relation: 1, health_json: signData('花粉') }

  // Has neither a number nor answers on record, which lets a test see whether typed answers
  // outlive the change of person.
  const aunt = { id: 4, name: '李福英', relation: 2 }
  // His number on record is empty, so only his name can lead to him.
  const uncle = { id: 3, name: '李福元', id_card: '', relation: 2, health_json: signData('虾') }

  // `failures` is how many family requests fail before one succeeds. Requests to other addresses
  // do not use it up, as the count is read only after the address has matched.
  async function open(info: ShareTableInfo, failures = 0) {
    vi.useFakeTimers()
    storage.set('Authorization', 'token')
    const showModal = ({ success }: UniApp.ShowModalOptions) => success?.({ confirm: true, cancel: false })
    Object.assign(uni, { showModal })
    phone.server = ({ url }) =>
      url.includes('family_member') && failures-- > 0
        ? { errMsg: 'request:fail' }
        : { body: { data: [father, uncle, aunt] } }
    const { result: table } = inPage(() => useTableForm({ id: 7, ...own, ...info }, { live: true }))
    // Lets the family request made on opening finish, so that a typed number can be looked up at
    // once.
    await vi.advanceTimersByTimeAsync(0)
    // `facts` is a function because it must read the relation and the first question's input after
    // the typing, not at opening.
    return { table, facts: () => [table.form.relation, ...(table.answers()[0]?.input ?? [])] }
  }

  it('stands for whoever on record has the ID number that was typed', async () => {
    const { table, facts } = await open({ quote_is_rx: true })
    // The second number differs from the father's in its last digit and is on record with nobody,
    // so it counts as a correction and the form keeps him. The customer's own number then leads
    // back to them. No await is needed, since `useLivePerson` watches the person with flush
    // 'sync'.
    const typed = [father.id_card, '330102193003120014', own.id_card].map(
      (id_card) => (table.enterIdCard(id_card), [table.form.name, ...facts()]),
    )
    expect(typed).toEqual([
      [father.name, 1, '花粉'],
      [father.name, 1, '花粉'],
      [own.name, 0, '青霉素'],
    ])
  })

  it('finds a relative by the name alone for a customer without a record of their own', async () => {
    const { table, facts } = await open({ name: '', id_card: '', info_json: signData('无') })
    table.enterName(uncle.name)
    // False although he was found: the form now holds his answers, which the customer has not seen
    // yet.
    expect([await table.settleName(), ...facts()]).toEqual([false, 2, '虾'])
  })

  it('asks again about a name that is typed again, so a wrong answer can be undone', async () => {
    const { table, facts } = await open({ quote_is_rx: true })
    // The sheet picks its first option when it first opens and the second one the next time.
    let answer = 0
    const showActionSheet = ({ success }: UniApp.ShowActionSheetOptions) => success?.({ tapIndex: answer++ })
    Object.assign(uni, { showActionSheet })
    const outcomes = []
    // The empty name between the two makes the last one a fresh entry. Its own outcome is not
    // compared.
    for (const name of [uncle.name, '', uncle.name]) {
      table.enterName(name)
      outcomes.push([await table.settleName(), table.form.id_card, ...facts()])
    }
    expect([outcomes[0], outcomes[2]]).toEqual([
      [true, own.id_card, 0, '青霉素'],
      [false, '', 2, '虾'],
    ])
  })

  it('is not sent without the answers of a relative whose record has failed to load', async () => {
    const { table, facts } = await open({ quote_is_rx: true }, 2)
    table.enterIdCard(father.id_card)
    const outcomes = []
    for (let time = 0; time < 3; time++) outcomes.push([await table.settleName(), ...facts()])
    // Opening uses up the first failure and the first settling the second, so nothing has changed
    // yet. The second settling finds the father but gives false because the form was swapped, and
    // only the third leaves everything as it was.
    expect(outcomes).toEqual([
      [false, 0, '青霉素'],
      [false, 1, '花粉'],
      [true, 1, '花粉'],
    ])
  })

  it.each([
    ['a slip in the name', '李福园', ''],
    ['the number', own.name, '330102193203120029'],
  ])('finds a relative without a number on record by the name that follows %s', async (_, firstName, number) => {
    const { table, facts } = await open({ quote_is_rx: true })
    Object.assign(uni, { showActionSheet: ({ success }: UniApp.ShowActionSheetOptions) => success?.({ tapIndex: 1 }) })
    if (number) table.enterIdCard(number)
    const outcomes = []
    for (const name of [firstName, uncle.name, uncle.name]) {
      table.enterName(name)
      outcomes.push([await table.settleName(), table.form.id_card, ...facts()])
    }
    // The change to the uncle gives false, and settling the same name again gives true. In the
    // second case the typed number stays, because his record has none and `takePerson` then keeps
    // what was typed, unless it belonged to the person before.
    expect(outcomes.slice(1)).toEqual([
      [false, number, 2, '虾'],
      [true, number, 2, '虾'],
    ])
  })

  it('keeps the answers typed before a slip in the name, and is not sent before its user knows of the change', async () => {
    const { table, facts } = await open({ quote_is_rx: true })
    Object.assign(uni, { showActionSheet: ({ success }: UniApp.ShowActionSheetOptions) => success?.({ tapIndex: 1 }) })
    table.enterName('李福瑛')
    await table.settleName()
    // Typed for the person who was entered under the misspelt name; these answers must survive the
    // change to the aunt.
    table.signData = table.signData?.map((question) => ({ ...question, input: ['有', '海鲜'] }))
    table.enterName(aunt.name)

    // Replaces the modal that `open` answers at once: this one stays open until the test calls
    // `close`.
    let close = () => {}
    Object.assign(uni, {
      showModal: ({ success }: UniApp.ShowModalOptions) => (close = () => success?.({ confirm: true, cancel: false })),
    })
    // The second call starts while the modal of the first is still open, like a tap on the button
    // right after leaving the name field. Both must give false, or the table could be sent before
    // the change has been read.
    const [left, tapped] = [table.settleName(), vi.advanceTimersByTimeAsync(0).then(table.settleName)]
    await vi.advanceTimersByTimeAsync(0)
    close()
    expect([await left, await tapped, ...facts().slice(0, 3)]).toEqual([false, false, 2, '有', '海鲜'])
  })

  it("keeps a person's answers when their ID number is put right", async () => {
    const { table, facts } = await open({ quote_is_rx: true })
    table.signData = table.signData?.map((question) => ({ ...question, input: ['有', '海鲜'] }))
    // Only the last digit differs from the customer's number and nobody on record has it, so the
    // person stays the same and no stored answers replace the typed ones.
    table.enterIdCard('330102195803120021')
    expect([await table.settleName(), ...facts()]).toEqual([true, 0, '有', '海鲜'])
  })

  it('asks whether another name is a correction, and gives somebody else neither number, answers nor remarks', async () => {
    const { table, facts } = await open({ quote_is_rx: false, replenish: '头晕' })
    let answer = 0
    const showActionSheet = ({ success }: UniApp.ShowActionSheetOptions) => success?.({ tapIndex: answer++ })
    Object.assign(uni, { showActionSheet })
    const outcomes = []
    for (const name of ['李秀瑛', '李小燕', '李秀英']) {
      table.enterName(name)
      outcomes.push([await table.settleName(), table.form.id_card, table.form.replenish, ...facts()])
    }
    // The first name is answered as a correction, so all stays. The second is answered as somebody
    // else: number and remarks are emptied, and the sign data starts afresh with '无'. The
    // customer's own name then brings everything back from their record.
    expect(outcomes).toEqual([
      [true, own.id_card, '头晕', 0, '青霉素'],
      [false, '', '', 1, '无'],
      [false, own.id_card, '头晕', 0, '青霉素'],
    ])
  })

  it('goes from one person on record to another, and back to the customer, by their names alone', async () => {
    const { table, facts } = await open({ quote_is_rx: true })
    const showActionSheet = ({ success }: UniApp.ShowActionSheetOptions) => success?.({ tapIndex: 1 })
    Object.assign(uni, { showActionSheet })
    const outcomes = []
    for (const name of ['李福生', '李秀英', '李富生', '李福生', '李小燕']) {
      table.enterName(name)
      outcomes.push([await table.settleName(), table.form.id_card, ...facts()])
    }
    // Each name leads to a different person than the one before, hence false in every row. The two
    // names that are not on record get an empty number, because the one in the form belonged to
    // the previous person and is not handed on.
    expect(outcomes).toEqual([
      [false, father.id_card, 1, '花粉'],
      [false, own.id_card, 0, '青霉素'],
      [false, '', 1, '无'],
      [false, father.id_card, 1, '花粉'],
      [false, '', 1, '无'],
    ])
  })

  it('takes nobody for a new person before it knows the family', async () => {
    const { table, facts } = await open({ quote_is_rx: true }, 2)
    const showActionSheet = ({ success }: UniApp.ShowActionSheetOptions) => success?.({ tapIndex: 1 })
    Object.assign(uni, { showActionSheet })
    table.enterName('李福生')
    // Had the sheet been shown now, its second option would have made him a new person with blank
    // answers. Instead the form stays with the customer until the next settling has loaded the
    // family.
    expect([await table.settleName(), ...facts()]).toEqual([false, 0, '青霉素'])
    expect([await table.settleName(), ...facts()]).toEqual([false, 1, '花粉'])
  })
})
