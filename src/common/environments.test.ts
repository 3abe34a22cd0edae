/*
 * Pins down which servers and which header tag follow from two stored values, an override and an
 * environment number, and which legal page belongs to an edition.
 */
import { expect, it } from 'vitest'
import { storage } from '@/platform/storage'
import { getEditionCode, getLegalPageUrl } from './editions'
import { getBackend, getEnvHeaderTag } from './environments'

it.each([
  ['', '', '2', 'api. cms. im2.'],
  ['', 'x', '2', 'api. cms. im2.'],
  ['', '3', '3', 'api. cms. im3.'],
  ['pro', 1, '1', 'api. cms. im1.'],
  ['test', 1, '0', 'api.test. cms.test. im.test.'],
  ['dev', 1, '0', 'api.dev. cms.test. im.test.'],
  ['other', 1, '1', 'api. cms. im.test.'],
])('override %j in environment %j is tagged %s and uses %s', (mode, env, tag, hosts) => {
  storage.set('apiHeader', mode)
  storage.set('env_systeam', env)
  // Keeps what stands between the slashes and the shared domain name, such as "api.test.", so that
  // a row can list three hosts briefly.
  const used = Object.values(getBackend()).map((address: string) => /\/\/(.*)qihe/.exec(address)?.[1])
  expect([getEnvHeaderTag(), used.join(' ')]).toEqual([tag, hosts])
})

it('picks the legal pages by the edition', () => {
  expect(['苇川莓健康', '蔓汀', '栖禾健康'].map((name) => getEditionCode(name))).toEqual(['wcm', 'mt', 'qh'])
  expect(getLegalPageUrl(2)).toMatch(/\/agreement-qh\/$/)
  expect(getLegalPageUrl()).toMatch(/\/privacy-qh\/$/)
})
