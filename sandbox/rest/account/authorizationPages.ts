/*
 * Serves a mock authorization site in one HTML page and handles the sign-up that one of its
 * sections sends. The login and binding sections report the choice to the parent window by a
 * message, while the sign-up section posts to the server and shows the answer. The hash is read
 * once, at load, to unhide the matching section.
 */
import { html } from 'hono/html'
import { sameId } from '@/utils/loose'
import { refuse } from '../../core/answers'
import { plainPage } from '../../core/html'
import { web } from '../../core/web'
import { users } from '../../seed/account/users'
import { signUp } from '../courses/enrolment'

/** The three pages of the authorization domain. They share a path, so the browser picks one by its hash route. */
const pages = html`
  <section id="weblogin" hidden>
    <button onclick="post('666')">完成登录</button>
  </section>
  <section id="authorizationH5" hidden>
    <p>报名需要获取您的微信头像和昵称。</p>
    <button onclick="signUp()">同意并报名</button>
  </section>
  <section id="bindStudentH5" hidden>
    <p>是否把您的微信与学员信息绑定？</p>
    <button onclick="post('666')">同意绑定</button>
    <button onclick="post('777')">拒绝</button>
  </section>
  <p role="status"></p>
  <script>
    const say = (text) => (document.querySelector('[role=status]').textContent = text + '，请返回上一页。')

    function post(key) {
      parent.postMessage([{ key }], '*')
      say('已记录')
    }

    async function signUp() {
      const answer = await fetch('/userinfo/sign-up' + location.search, { method: 'POST' })
      say((await answer.json()).msg)
    }

    for (const page of document.querySelectorAll('section')) page.hidden = !location.hash.includes(page.id)
  </script>
`

web.get('/userinfo', (context) => context.html(plainPage('模拟授权网页', pages)))

// The page forwards its own query string unchanged, so these parameters come from the address with
// which the app opened it.
web.post('/userinfo/sign-up', (context) => {
  const { wid, pid, sharer_id } = context.req.query()
  const user = users().rows.find(({ wechat_user_id }) => sameId(wechat_user_id, wid))
  // The refusal is evaluated as an argument, so signUp isn't reached when no user has this WeChat
  // id.
  signUp(user ?? refuse('请先用微信登录'), pid, sharer_id)
  return context.json({ msg: '已报名' })
})
