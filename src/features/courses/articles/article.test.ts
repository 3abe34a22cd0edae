/*
 * Checks that article HTML loses whatever could run, keeps its formatting within the phone's
 * width, and that dates come out in UTC.
 */
import { expect, it } from 'vitest'
import { articleDate, articleHtml } from './article'

it.each([
  '<script>steal()</script>',
  '<img src=x onerror=steal()>',
  '<a href="javascript:steal()">看</a>',
  '<p style="background:url(javascript:steal())">看</p>',
  '<iframe src="https://steal.invalid"></iframe>',
  '<svg><animate onbegin=steal() /></svg>',
])('lets nothing run: %s', (content) => expect(articleHtml(content)).not.toContain('steal'))

// The alt text holds " style=", so a careless search for attributes would cut it apart. The
// pattern allows exactly one style, one alt and one title.
it('keeps a text that looks like an attribute inside its quotes', () => {
  expect(articleHtml('<img alt=" style=" title="x onerror=f()">')).toMatch(
    /^<img style="[^"]*" alt="[^"]*" title="[^"]*">$/,
  )
})

it('keeps formatting, tables and pictures, fitted to the width', () => {
  const html = articleHtml(
    '<b style="color:red;position:fixed">粗</b><table style="width:900px"></table><img src="/a.png"/>',
  )
  // max-width follows color directly, which shows that position:fixed was dropped.
  expect(html).toMatch(/<b style="color:red;max-width[^"]*">粗<\/b>/)
  // Of two widths in one style the later wins, so 100% beats 900px.
  expect(html).toMatch(/<table style="[^"]*width:900px;width:100%/)
  expect(html).toMatch(/<img style="height:auto;max-width:100%[^"]*" src="\/a.png">/)
})

it('keeps the content of a tag that the framework cannot show', () => {
  expect(articleHtml('<figure>图<figcaption>说明</figcaption></figure><video src="/a.mp4"></video>')).toBe('图说明')
})

it('dates an article in UTC', () => {
  expect(['2025-03-06T00:07:00+08:00', '', 'soon'].map(articleDate)).toEqual(['2025年03月05日16:07', '', ''])
})
