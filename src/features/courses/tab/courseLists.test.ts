/*
 * Checks that public courses are read from differently wrapped answers, and who counts as a
 * service session.
 */
import { expect, it } from 'vitest'
import { storage } from '@/platform/storage'
import { isServiceSession, readScienceCourses } from './courseLists'

const rows = [
  { id: 7, cover_url: 'a.png', live_name: '', title: '后备', duration: '90', start_time: '明天' },
  { title: '无号' },
]

// The same rows come bare, under `data`, and under `data.rows` beside a null list. The row without
// an id is dropped each time.
it.each([[rows], [{ data: rows }], [{ data: { list: null, rows } }]])('finds the public courses in %j', (answer) => {
  expect(readScienceCourses(answer)).toEqual([
    { live_id: '7', live_cover: 'a.png', live_name: '', live_duration: 90, unlock_time: '明天' },
  ])
})

it('gives the desk only to a service login that is still signed in', () => {
  storage.set('service_login', '1')
  storage.set('userinfo', { phone_user_id: 1 })
  expect(isServiceSession()).toBe(false)
  storage.set('token', 'token')
  expect(isServiceSession()).toBe(true)
})
