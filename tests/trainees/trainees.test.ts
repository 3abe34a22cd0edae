/*
 * Takes staff and managers through the work on single trainees, from adding and finding them to
 * editing, ordering, handing over and reviewing applications. Most steps go through the page,
 * while `students()` and `labels()` give direct access to the sandbox's rows, to prepare a case
 * before a page loads it or to check what a page has saved. Refused, empty and delayed answers are
 * set up just before the tap that asks for them. Recorded requests show what was sent and, where a
 * list is expected to be empty, that nothing was asked for.
 */
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { labels } from '../../sandbox/seed/trainees/labels'
import { StudentId, students } from '../../sandbox/seed/trainees/students'
import { CHAT, chooseChatAction, openChat } from '../support/chat'
import { expect, test } from '../support/journey'
import { cardOf, chooseFromMenu, SUB_PAGES, switchPharmacy, tapInDialog, tick, TRAINEE_LIST } from '../support/trainees'

const DETAILS = `${SUB_PAGES}/studentDetails`
const REMARKS = `${SUB_PAGES}/settingsRemark`
const RECIPIENTS = '/pages/live/files/groupSendHelper/index'
const HANDOVER = '/pages/live/files/studentList/handover'

test('staff add a trainee and find them by phone, or by their colleague', async ({ app }) => {
  // The columns fail to load once, when the list opens. The trainees must show regardless, and the
  // form below needs the columns from a later request.
  failNext({ name: 'getWZCategory' })
  await app.open(TRAINEE_LIST, { as: 'service' })
  await app.sees('昵称：李秀英')
  await app.seesToast('获取栏目数据失败')
  await app.tap('增加学员')
  // The spaces around the name must be gone in the saved row, which is compared without them.
  await app.fill('姓名:', ' 何秀兰 ')
  await app.choose('栏目:', '四季养生讲堂')
  await app.fill('手机号:', '13712345678')
  failNext({ name: 'createStudent', msg: '该手机号已是学员' })
  await app.tap('确定')
  await app.seesToast('该手机号已是学员')
  // An answer without data must not pass for success. The form keeps its values through both
  // failures, so the third tap works without typing anything again.
  answerNext({ name: 'createStudent', data: null })
  await app.tap('确定')
  await app.seesToast('网络错误，请重试')
  await app.tap('确定')
  await app.seesToast('添加成功')
  // The new row is the last one. If nothing was added, this is an older row or undefined, and the
  // comparison below fails.
  const added = students().rows.at(-1)
  expect(added).toMatchObject({ name: '何秀兰', column_id: 2 })
  await app.isAt('/pages/salesManage/bindShare/index', { id: String(added?.id), pharmacy_id: '1' })

  await app.back()
  await app.tap('筛选')
  await app.choose('搜索类型', '手机')
  await app.fill('搜索值', '13712345678')
  await app.tap('搜索')
  await expect(app.page.getByRole('listitem')).toHaveText([/昵称：何秀兰.*四季养生讲堂/])
  await app.tap('筛选')
  // The kind of search is not chosen again: the panel has to remember that it was the phone.
  await app.fill('搜索值', '19900000000')
  await app.tap('搜索')
  await app.sees('暂无学员数据')

  await app.tap('筛选')
  await app.choose('栏目', '慢病调养课堂')
  await app.choose('营期', '第 8 期')
  await app.choose('搜索类型', '渠道客服')
  await app.tap(/^搜索值/)
  await app.page.getByRole('radio', { name: '许文静' }).click()
  await app.tap('确认选择')
  await app.tap('搜索')
  await expect(app.page.getByRole('listitem')).toHaveText([/吴美华/])
  // This trainee belongs to a colleague, so the card offers no menu. Chatting and mass messages
  // remain possible, as the next steps show.
  await expect(app.button('更多')).toHaveCount(0)
  await app.tap('群发助手')
  await expect(app.page.getByRole('checkbox')).toHaveText([/全选/, /吴美华/])
  await app.back()
  await app.tap('聊天')
  await app.isAt(CHAT, { name: '吴美华' })
})

test('later pages keep the filter of the first, whatever the panel holds', async ({ app }) => {
  await app.open(TRAINEE_LIST, { as: 'service', query: { searchFieldIndex: 2, search: '137' } })
  await app.tap('筛选')
  await app.fill('搜索值', '999')
  // The panel is closed by its mask and not by its search button, so 999 is never applied. Without
  // a position, Playwright would click the middle of the mask.
  await app.page.locator('.filter-sheet__mask').click({ position: { x: 10, y: 400 } })
  await app.sees('昵称：张德顺')
  await app.scrollToEnd()
  await expect(app.page.getByRole('listitem')).toHaveCount(10)
  // The second page must repeat the filter that the first was loaded with. Were it to read the
  // panel, it would ask for 999 and mix two results in one list.
  expect(requestsTo('getStudentList').at(-1)?.params).toMatchObject({ page: '2', search_field: 'phone', search: '137' })
})

test('staff move a trainee to another period, block them and read their visits', async ({ app }) => {
  await app.open(TRAINEE_LIST, { as: 'service' })
  await chooseFromMenu(app, '张德顺', '更换营期')
  await app.choose('选择营期:', '第 9 期')
  await app.tap('确定')
  await app.seesToast('更换成功')
  await expect(cardOf(app, '张德顺')).toContainText('第 9 期')

  await chooseFromMenu(app, '张德顺', '拉黑')
  await app.answerModal('确定要拉黑学员"张德顺"吗？')
  // `exact` matters here: a plain text search also matches parts of words, such as the 拉黑 of a
  // menu entry.
  await expect(cardOf(app, '张德顺').getByText('黑', { exact: true })).toBeVisible()

  await chooseFromMenu(app, '张德顺', '看课记录')
  await app.sees('张德顺的看课记录', '观看时长：')
  await app.scrollToEnd()
  await app.sees('暂无更多数据')
  // `count` does not wait as the `expect` on a locator does, so it is read after the end of the
  // list has shown.
  expect(await app.page.getByRole('listitem').count()).toBeGreaterThan(10)
})

test('an order asks for a missing phone first, and then links the trainee', async ({ app }) => {
  // `Object.assign` returns the row itself and not a copy, so `trainee` shows at the end what the
  // page has changed in it.
  const trainee = Object.assign(students().get(StudentId.withoutPhone), { name: '刘姨（张医生介绍）' })
  await app.open(TRAINEE_LIST, { as: 'assistant' })
  await chooseFromMenu(app, '刘桂芳', '药品下单')
  await app.sees('补充手机号')
  // The name holds a note by staff, so this form may not change it; the check near the end finds
  // it as it was.
  await expect(app.page.getByRole('textbox', { name: '姓名:' })).toBeDisabled()
  await app.fill('手机号:', '13711112222')
  await app.tap('确定')
  await app.seesToast('添加成功')

  await chooseFromMenu(app, '昵称：-', '建档')
  await expect(app.page.getByRole('textbox', { name: '姓名:' })).toBeEditable()
  // The number entered for the trainee before must not turn up in the form of the next one.
  await expect(app.page.getByLabel('手机号:')).toHaveValue('')
  await app.tap('取消')

  const release = holdNext({ name: 'setStudentUserId' })
  await chooseFromMenu(app, '刘桂芳', '药品下单')
  await expect.poll(() => requestsTo('setStudentUserId')).toHaveLength(1)
  // A trial click goes through Playwright's checks without clicking. It has to time out, which
  // shows that the page takes no further taps while the trainee is being linked.
  await expect(app.button('更多').first().click({ trial: true, timeout: 500 })).rejects.toThrow('Timeout')
  release()
  await app.isAt(`${SUB_PAGES}/combo`, { type: '下单' })
  expect(trainee.name).toBe('刘姨（张医生介绍）')
  expect(trainee.sale_customer_id).toBeGreaterThan(0)
})

test('staff note a remark, a phone and a new tag', async ({ app }) => {
  await app.open(TRAINEE_LIST, { as: 'service' })
  await chooseFromMenu(app, '张德顺', '学员详情')
  await app.tap(/^备注：/)
  await app.fill('备注', '张叔，耳背')
  await app.tap('添加电话')
  await app.tap('完成')
  await app.seesToast('电话号码不能为空')
  await app.fill('电话1', '13655556666')
  // Coming back to the app must not load the remarks again over what was typed; both values are
  // looked for after saving.
  await app.comeBack()

  await app.tap(/^标签/)
  await app.fill('搜索', '糖')
  await app.tap('搜索')
  await expect(app.page.getByRole('checkbox')).toHaveText(['糖尿病', '糖尿病'])
  await tick(app, '糖尿病')
  await app.tap('+添加标签')
  await app.fill('标签名称', '需电话提醒')
  await app.tap('确定')
  await expect(app.page.getByRole('checkbox', { name: '需电话提醒' })).toBeChecked()
  await tapInDialog(app, '完成')
  await app.answerModal('保存本次编辑?', '保存')

  await app.tap(/^标签/)
  // This unticks a tag that the trainee has, and the change is then thrown away. The four tags at
  // the end still include it.
  await tick(app, '高血压')
  await tapInDialog(app, '取消')
  await app.answerModal('保存本次编辑?', '不保存')
  await app.tap('完成')
  await app.seesToast('保存成功')
  await app.isAt(DETAILS)
  await app.sees('张叔，耳背', '13655556666')
  await expect(app.button(/^标签：/)).toContainText(/高血压\s*糖尿病\s*重点回访\s*需电话提醒/)
})

test('the last phone of a trainee without a remark can be removed', async ({ app }) => {
  Object.assign(students().get(StudentId.unlinked), { name: '', phones: ['13655556666'], labels: [] })
  // A tag lists its trainees as well, so clearing `labels` on the trainee alone would leave the
  // two sides in disagreement.
  for (const label of labels().rows) label.student_ids = []
  await app.open(REMARKS, { as: 'service', query: { studentId: StudentId.unlinked } })
  await app.tap('删除电话1')
  await app.tap('完成')
  await app.seesToast('保存成功')
  expect(students().get(StudentId.unlinked).phones).toEqual([])
})

test('remarks never replace what failed to load, nor go to another trainee', async ({ app }) => {
  failNext({ name: 'getStudentDetail' })
  failNext({ name: 'labelList' })
  // The link holds two different ids. `studentId` is the one that counts, as the saved id 301
  // shows.
  await app.open(REMARKS, { as: 'service', query: { id: 303, studentId: 301 } })
  await app.sees('加载失败')
  // Saving now would overwrite the stored remark, phones and tags with the empty fields of a
  // failed load.
  await expect(app.button('完成')).toBeDisabled()
  await app.tap('重试')
  await app.tap('李秀英')
  await expect(app.button('李秀英')).toHaveCount(0)
  await app.tap('完成')
  await app.seesToast('保存成功')
  // The array is compared with its length, so a second save, such as one for trainee 303, would
  // fail here.
  expect(requestsTo('modifyStudentInfo').map(({ params }) => params)).toMatchObject([
    { id: '301', name: '李秀英', phones: ['13800000011'] },
  ])
  expect(labels().get(1).student_ids).toContain(301)
})

test('a look at the goods of another pharmacy leaves a trainee their tags, and the list its filter', async ({
  app,
}) => {
  // Goes from the goods into another pharmacy and back out. The two steps back end on the page
  // where the order was begun: the details the first time, the list the second.
  async function lookAround() {
    await app.button('选择').first().click()
    await switchPharmacy(app, /滨江店/)
    await app.back()
    await app.sees('选择药店')
    await app.back()
  }
  await app.open(TRAINEE_LIST, { as: 'manager' })
  await app.tap('筛选')
  await app.choose('栏目', '慢病调养课堂')
  await app.tap('搜索')
  await chooseFromMenu(app, '张德顺', '学员详情')
  await app.tap('非药品下单')
  await lookAround()
  await app.tap(/^备注：/)
  await app.sees('高血压、重点回访')
  await app.tap('完成')
  await app.seesToast('保存成功')
  // Tags loaded for the other pharmacy would have replaced the trainee's own on saving.
  expect(labels().get(1).student_ids).toContain(StudentId.unlinked)

  await app.isAt(DETAILS)
  await app.back()
  await chooseFromMenu(app, '张德顺', '非药品下单')
  await lookAround()
  await app.tap('群发助手')
  await app.isAt(RECIPIENTS, { columnIndex: '1' })
  await app.sees('张德顺')
})

test('a manager hands a trainee over, and nobody else may', async ({ app }) => {
  await app.open(HANDOVER, { as: 'service', query: { studentId: 301 } })
  await app.sees('您没有交接学员的权限')
  expect(requestsTo('getPharmacyCustomerService')).toEqual([])

  // The clock must be installed before the page opens, so that the page's timers run on it and can
  // be advanced below.
  await app.page.clock.install()
  await app.open(DETAILS, { as: 'manager', query: { id: 301 } })
  await app.tap('周小禾(杭州直营一部)')
  await app.sees('许文静')
  await app.fill('搜索客服', '唐')
  await expect(app.page.getByRole('radio')).toHaveCount(1)
  await app.page.getByRole('radio', { name: '唐悦' }).click()
  const release = holdNext({ name: 'changeStudentManager' })
  // Two clicks during one held answer must give one request, which is counted at the end.
  await app.button('确认选择').dblclick()
  release()
  await app.seesToast('更换成功')
  // The page leaves some time after its toast. Moving the clock by 1500 ms fires that timer
  // without the wait.
  await app.page.clock.fastForward(1500)
  await app.isAt(DETAILS)
  await app.sees('唐悦(杭州直营二部)')
  expect(requestsTo('changeStudentManager')).toHaveLength(1)
})

test('from a chat the details have no action bar, and switch between the columns', async ({ app }) => {
  await openChat(app, 'manager', 'customer')
  await chooseChatAction(app, '课程')
  await switchPharmacy(app, /滨江店/)
  await app.back()
  await app.tap('学员信息')
  await app.sees('慢病调养课堂')
  await expect(app.button('建档')).toHaveCount(0)

  // The empty answer serves one request. The second tap must ask again, and not reuse the empty
  // list.
  answerNext({ name: 'getStudentAppDetails', data: { columns: [] } })
  await app.tap('切换')
  await app.seesToast('暂无可切换的栏目')
  await app.tap('切换')
  await app.page.getByRole('radio', { name: '四季养生讲堂' }).click()
  const release = holdNext({ name: 'getStudentDetail' })
  await app.tap('确认选择')
  // While the new column is loading, the old one must be gone, or its details would be read as
  // those of the new column.
  await expect(app.text('慢病调养课堂')).toBeHidden()
  release()
  await app.sees('冬藏班', '陈晓岚(杭州直营一部)')
})

test('staff approve an application, and review it again', async ({ app }) => {
  await app.open('/pages/live/files/studentReview/index', { as: 'service' })
  await app.sees('136****0001')
  await cardOf(app, '严桂英').getByRole('button', { name: '通过' }).click()
  await app.answerModal('确定要通过学员"严桂英"的观看申请吗？')
  await expect(cardOf(app, '严桂英')).toHaveCount(0)

  await app.page.getByRole('tab', { name: '已通过' }).click()
  await cardOf(app, '严桂英').getByRole('button', { name: '重审' }).click()
  await app.answerModal('确定要将学员"严桂英"重审为拒绝吗？')
  await app.seesToast('已重审为拒绝')
  await app.fill('按全部搜索学员申请记录', '严桂英')
  // The search runs under the approved tab, where the application was before it was turned into a
  // refusal.
  await app.sees('暂无已通过数据')
})
