/*
 * Poses a small addition as an SVG picture and checks the answer against the stored sum.
 */
import { randomInt } from 'node:crypto'
import { refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { defineTable } from '../../core/state'

export const captchas = defineTable<{ id: number; sum: number }>()

const draw = (question: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="80"><rect width="240" height="80" fill="#f3efe9"/>
  <path d="M0 60Q80 0 240 50" fill="none" stroke="#c59c63"/>
  <text x="120" y="52" font-family="serif" font-size="36" text-anchor="middle">${question}</text></svg>`

on('getCaptchaV2', () => {
  // The upper bound is exclusive, so the terms run from 1 to 9 and the sum from 2 to 18.
  const [first, second] = [randomInt(1, 10), randomInt(1, 10)]
  const { id } = captchas().insert({ sum: first + second })
  return { captcha_id: String(id), image: `data:image/svg+xml;base64,${btoa(draw(`${first} + ${second} = ?`))}` }
})

on('postCaptchaV2', ({ params }) => {
  // An unknown id yields undefined, which equals no number, so it is refused like a wrong sum.
  if (captchas().find(params.captcha_id)?.sum !== Number(params.answer)) refuse('计算结果不正确')
  return { id: `solved-${params.captcha_id}` }
})
