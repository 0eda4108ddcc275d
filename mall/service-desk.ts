import { picture } from './pictures.ts'

const answers: [words: string, answer: string][] = [
  ['物流|快递|发货|到哪', '在“我的订单”里打开订单，点“查看物流”就能看到包裹走到哪了。付款后 48 小时内发货。'],
  ['退|换|售后', '签收后 7 天内都可以申请。打开订单，点商品旁边的“退款”或“退换”，寄回的地址会显示在那里。'],
  ['券|优惠|折', '首页和商品页都能领优惠券，结算时会自动列出可以用的。'],
  ['密码|登录|账号', '在“我的 - 设置”里可以重设支付密码；登录密码在登录页点“忘记密码”。'],
  ['人工|电话|投诉', '客服热线 400-800-1234，每天 9:00 至 22:00 有人接听。'],
]

/** The chat page of the customer service. It answers common questions. */
export const serviceDesk = `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>在线客服</title>
<style>
  * { box-sizing: border-box }
  body { display: flex; height: 100vh; margin: 0; flex-direction: column; background: #f5f5f5; font: 15px/1.5 system-ui, sans-serif; color: #222 }
  main { flex: 1; overflow-y: auto; padding: 16px }
  p { display: flex; gap: 10px; margin: 0 0 16px }
  p img { width: 40px; height: 40px; border-radius: 50% }
  p span { max-width: 76%; padding: 10px 14px; border-radius: 4px 16px 16px; background: #fff }
  p.mine { justify-content: end }
  p.mine span { border-radius: 16px 4px 16px 16px; background: #bc0100; color: #fff }
  nav { display: flex; gap: 8px; overflow-x: auto; padding: 0 16px 10px }
  nav button { flex: none; height: 44px; padding: 0 16px; border: 0; border-radius: 22px; background: #fff; color: #bc0100; font: inherit }
  form { display: flex; gap: 10px; padding: 10px 16px; background: #fff }
  input { min-width: 0; flex: 1; height: 44px; padding: 0 16px; border: 0; border-radius: 22px; background: #f5f5f5; font: inherit }
  form button { height: 44px; padding: 0 20px; border: 0; border-radius: 22px; background: #bc0100; color: #fff; font: inherit }
</style>
<main aria-live="polite"></main>
<nav>${['查物流', '退换货', '优惠券', '人工客服'].map(text => `<button type="button">${text}</button>`).join('')}</nav>
<form><input aria-label="您的问题" placeholder="请描述您的问题" maxlength="200"><button>发送</button></form>
<script>
  const answers = ${JSON.stringify(answers)}
  const talk = document.querySelector('main')
  const field = document.querySelector('input')
  function say(text, isMine) {
    const line = document.createElement('p')
    if (isMine) line.className = 'mine'
    else line.append(Object.assign(new Image(), { src: '${picture('avatar-7.webp')}', alt: '客服' }))
    line.append(Object.assign(document.createElement('span'), { textContent: text }))
    talk.append(line)
    line.scrollIntoView()
  }
  function ask(text) {
    if (!text.trim()) return
    say(text, true)
    const found = answers.find(([words]) => new RegExp(words).test(text))
    setTimeout(() => say(found ? found[1] : '您的问题我记下了，稍后由同事回复您。着急的话请拨打 400-800-1234。'), 600)
  }
  document.querySelector('nav').onclick = ({ target }) => target.matches('button') && ask(target.textContent)
  document.querySelector('form').onsubmit = event => {
    event.preventDefault()
    ask(field.value)
    field.value = ''
  }
  say('您好，我是 Orvane 客服小云，有什么可以帮您？')
</script>
</html>`
