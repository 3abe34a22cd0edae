/*
 * Turns the legal texts from a light markup into content nodes for the app, and the same nodes
 * into HTML for the website. Both routes go through legalNodes, so their wording can't drift
 * apart.
 */
import { html } from 'hono/html'
import type { LegalContentNode } from '@/api/types/legal'
import { plainPage } from '../../core/html'
import { on } from '../../core/rest'
import { web } from '../../core/web'
import { PRIVACY_POLICY, USER_AGREEMENT } from '../../seed/app/legalTexts'

function toNode(line: string): LegalContentNode {
  const [, mark, text = ''] = /^(?:(##|###|-) )?(.*)$/.exec(line) ?? []
  if (mark === '-') return { type: 'view', class: 'ul-list', children: [{ type: 'view', class: 'li-item', text }] }
  if (mark) return { type: 'view', class: mark === '##' ? 'h2-text' : 'h3-text', text }

  // Splitting at the double asterisks leaves the strong runs at odd places: a**b**c gives a, b and
  // c, of which b, at index 1, is strong.
  const runs = text
    .split('**')
    .map((run, at) => ({ type: 'text', class: at % 2 ? 'strong-text' : 'p-text', text: run }))
  return { type: 'text', class: 'p-text', children: runs }
}

function legalNodes(isAgreement: boolean, appName: string) {
  const lines = (isAgreement ? USER_AGREEMENT : PRIVACY_POLICY).trim().split('\n')
  // The name is passed through a function so that a dollar sign in it isn't read as a replacement
  // pattern. Only the first {app} of a line is filled in.
  return lines.map((line) => toNode(line.replace('{app}', () => appName)))
}

on('getPrivacyPolicyAndUserAgreement', ({ params }) => legalNodes(Number(params.type) === 2, params.app_name))

/**
 * List nodes have no case of their own: their single item passes as a plain run and comes out as a
 * paragraph.
 */
function toHtml({ class: style, text, children }: LegalContentNode) {
  if (style === 'h2-text') return html`<h2>${text}</h2>`
  if (style === 'h3-text') return html`<h3>${text}</h3>`
  return html`<p>${children?.map((run) => (run.class === 'strong-text' ? html`<b>${run.text}</b>` : run.text))}</p>`
}

/** The legal site shows the same texts. */
web.get('/legal/:document/', (context) => {
  const isAgreement = context.req.param('document').startsWith('agreement')
  return context.html(plainPage(isAgreement ? '用户协议' : '隐私政策', legalNodes(isAgreement, '栖禾健康').map(toHtml)))
})
