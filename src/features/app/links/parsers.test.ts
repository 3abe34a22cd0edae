/*
 * Checks the parsers that turn outside text into a target: launch links, share codes copied from a
 * message, and the scene values behind resolved codes. The tables work on plain strings, so a new
 * format can be covered by adding a row.
 */
import { expect, it } from 'vitest'
import { parseSceneValue, planScene } from './scenePlan'
import { parseCodeFromKouling, parseEnvTagFromKouling } from './shareCode'
import { parseLaunchArguments } from './wakeTarget'

// A signature names the kind of target, then its code or path, and for a code also the
// environment, left empty when none is recognised. Undefined means that the link gives no target.
// A malformed escape such as %E0%A4 is kept as it stands.
it.each([
  ['cjapp://a/c/123?from=x&env_systeam=3', 'call_code:123:3'],
  ['cjapp://a/c/123?env_systeam=1&env_systeam=4', 'call_code:123:'],
  ['intent cjapp://a/c/1 MLAPP://A/C/%20a%2Fb', 'call_code:a/b:'],
  ['mlapp://a/c/%E0%A4', 'call_code:%E0%A4:'],
  ['cjapp://a/c/?env_systeam=1', undefined],
  ['mlapp://a/pages/mine/index?x=1', 'path:/pages/mine/index?x=1'],
  ['cjapp://pages/redpacketRecharge/index', undefined],
  ['cjapp://a', undefined],
  ['https://landing.invalid/go?call_code=55&env_systeam=1#top', 'call_code:55:1'],
  ['https://app.qihe.invalid/pages/mine/index?call_code=#top', 'path:/pages/mine/index?call_code='],
  ['https://app.qihe.invalid', 'path:/'],
  ['https://app.qihe.invalid/ulink/wx0123456789abcdef/pay/?ret=0', undefined],
  ['www.app.qihe.invalid/pages/mine/index', 'path:/pages/mine/index'],
  ['app.qihe.invalid', 'path:/pages/index/index'],
  ['{"from":"launcher"}', undefined],
])('reads the link %s as %s', (link, signature) => expect(parseLaunchArguments(link)?.signature).toBe(signature))

it.each([
  ['【栖禾健康】养生课长按复制打开栖禾健康App，健康分享课程！!123!@3\n', '123', 3],
  ['【栖禾健康】开课啦!快来!长按复制打开栖禾健康App，健康分享课程！!123!', '123', undefined],
  ['Hi! there! you! @4', ' there', undefined],
  ['one!\ntwo!77! @1 later', '77', undefined],
  ['!!123!', '', undefined],
])('reads the share code %j', (text, code, env) => {
  expect([parseCodeFromKouling(text), parseEnvTagFromKouling(text)]).toEqual([code, env])
})

it.each([
  [
    'pages/live/files/livePlayer/indexHybrid?live_id=9&sharer_id=7&campPeriod=3',
    { live_id: '9', live_sharer_id: '7', live_campPeriod: '3', live_scene: '5' },
    { live_id: '9', sharer_id: '7' },
  ],
  [
    'pages/live/files/qhLiveRoom/certif?live_id=9&h5_url=https://a.invalid/?t=YQ==',
    { live_id: '9', live_scene: '5' },
    { h5_url: 'https://a.invalid/?t=YQ==' },
  ],
  ['pages/live/files/liveRoom/signUp?pid=1&sharer_id=7', { live_scene_signUp: '5' }, { pid: '1', sharer_id: '7' }],
  ['pages/salesManage/userQuestionnaire?id=1&id=%32', { live_scene_user: '5' }, { id: '%32' }],
  ['pages/mine/index', {}, {}],
])('plans the scene %s', (value, remember, query) => {
  // toEqual skips undefined properties, so a plan may carry live_campPeriod as undefined where the
  // row leaves it out. In the row with id twice, the last value wins and stays encoded as %32.
  expect(planScene('5', parseSceneValue(value))).toEqual({ path: `/${value.split('?')[0]}`, remember, query })
})
