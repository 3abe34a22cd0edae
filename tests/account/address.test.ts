/*
 * Takes addresses through their whole life: a checked form, a region chosen level by level,
 * saving, making one the default, editing and deleting. Besides the screen, the tests look at the
 * last `userAddress` request, a POST for a new address and a PUT for an existing one. Armed
 * failures show that a form or a picker keeps its state, so that a second tap is enough to go on.
 */
import { failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { tapTwice } from '../support/taps'

const LIST = '/pages/mine/subPackages/address/index'

const pickRegion = (app: App, name: string) => app.page.getByRole('option', { name }).click()
const cardOf = (app: App, name: string) => app.page.getByRole('listitem').filter({ hasText: name })

test('a first address is checked, placed level by level and saved', async ({ app }) => {
  await app.open(LIST, { as: 'newcomer' })
  await app.sees('暂无地址')
  await app.tap('+ 添加收货地址')

  // Leaving the picker without a choice raises the alert right away, before any attempt to save.
  await app.tap('所在地区：请点击选择')
  await app.tap('关闭')
  await expect(app.page.getByRole('alert')).toHaveText('请选择所在地区')
  await app.fill('收货人', '王')
  await app.fill('手机号码', '12800000002')
  await app.tap('保存')
  await app.seesToast('姓名至少2个字符')
  // The name's fault comes as a toast; the faults of the phone and the missing street must be
  // visible as well.
  await app.sees('请输入正确的手机号', '请输入街道地址')

  await app.fill('收货人', '王建国')
  await app.fill('手机号码', '13800000002')
  await app.fill('街道地址', '文三路 1 号')
  await app.tap('所在地区：请点击选择')
  await pickRegion(app, '江苏省')
  await pickRegion(app, '南京市')
  await app.sees('玄武区')
  await app.page.getByRole('tab', { name: '江苏省' }).click()
  // The cities of the second province fail to load at first. The province list has to stay open,
  // as the same option is tapped again.
  failNext({ name: 'getProvince' })
  await pickRegion(app, '浙江省')
  await app.seesToast('服务器异常')
  await pickRegion(app, '浙江省')
  // The tab for the city is back to its placeholder: the city chosen under the former province
  // must not survive.
  await expect(app.page.getByRole('tab')).toHaveText(['浙江省', '市'])
  const city = app.page.getByRole('option', { name: '杭州市' })
  // The city is tapped twice, yet the district is still there to be picked, so the second tap must
  // not have chosen one.
  await tapTwice(city, city, () => app.sees('西湖区'))
  await pickRegion(app, '西湖区')

  failNext({ name: 'userAddress', msg: '系统繁忙' })
  await app.tap('保存')
  await app.seesToast('系统繁忙')
  // Nothing is filled in again, so the failed save must have left the form as it was.
  await app.tap('保存')
  await app.seesToast('保存成功')
  await app.isAt(LIST)
  await app.sees('王建国 13800000002', '浙江省 杭州市 西湖区 文三路 1 号', '设为默认')
  // Opened without `type=select`, the list offers no button to use an address; the next test opens
  // it with that query and finds one per row.
  await expect(app.button('使用')).toHaveCount(0)
  expect(requestsTo('userAddress').at(-1)).toMatchObject({ method: 'POST', params: { region: '浙江省 杭州市 西湖区' } })
})

test('an address is made the default, edited and deleted', async ({ app }) => {
  await app.open(LIST, { as: 'customer', query: { type: 'select' } })
  await expect(app.button('使用')).toHaveCount(2)
  const card = cardOf(app, '张丽')
  await card.getByRole('radio').click()
  await expect(card.getByRole('radio', { checked: true })).toHaveText('已默认')
  // Making one address the default must take the mark from the other.
  await expect(app.page.getByRole('radio', { checked: true })).toHaveCount(1)

  await card.getByRole('button', { name: '编辑' }).click()
  await app.tap('所在地区：上海市 上海市 浦东新区')
  // The same gesture as on an empty form, but a region is already set, so no alert may appear.
  await app.tap('关闭')
  await expect(app.page.getByRole('alert')).toHaveCount(0)
  await app.fill('街道地址', '世纪大道 8 号')
  await app.tap('保存')
  await app.sees('浦东新区 世纪大道 8 号')
  // Only the street was edited; the default mark set before must travel with it, or saving would
  // remove it.
  expect(requestsTo('userAddress').at(-1)).toMatchObject({ method: 'PUT', params: { id: 2, is_default: true } })

  await card.getByRole('button', { name: '删除' }).click()
  await app.answerModal('是否删除此地址？')
  await expect(app.page.getByRole('listitem')).toHaveText([/李秀英/])
})

test('a corrected address is made the default as it stands, though the list still shows the old one', async ({
  app,
}) => {
  await app.open(LIST, { as: 'customer' })
  const card = cardOf(app, '张丽')
  // While the details are held, the field must not exist yet: a text typed too early could be
  // overwritten by the answer.
  const releaseForm = holdNext({ name: 'getAddressDetail' })
  await card.getByRole('button', { name: '编辑' }).click()
  await expect(app.page.getByLabel('加载中')).toBeVisible()
  await expect(app.page.getByLabel('街道地址')).toHaveCount(0)
  releaseForm()
  await app.fill('街道地址', '世纪大道 8 号')

  // The list fails to reload after the save, so its row keeps the old street while the server has
  // the new one. Sending that row back with the default mark would undo the correction.
  failNext({ name: 'userAddressList' })
  await app.tap('保存')
  await app.isAt(LIST)
  await card.getByRole('radio').click()
  await app.sees('浦东新区 世纪大道 8 号')
  expect(requestsTo('userAddress').at(-1)?.params).toMatchObject({ address: '世纪大道 8 号', is_default: true })
})
