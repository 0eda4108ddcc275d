import { randomInt } from 'node:crypto'
import { refuse } from './answer.ts'

/** Milliseconds before another code is sent to a number. */
const PAUSE = 60_000

const codes = new Map<string, string>()
const sentAt = new Map<string, number>()

/** Sends a code by SMS. The demo mall prints it in the terminal. */
export function sendCode(mobile: string | number) {
  if (!/^1\d{10}$/.test(String(mobile))) refuse('请输入正确的手机号')
  if (Date.now() - (sentAt.get(String(mobile)) ?? 0) < PAUSE) refuse('发送过于频繁，请稍后再试')
  sentAt.set(String(mobile), Date.now())
  const code = String(randomInt(100_000, 1_000_000))
  codes.set(String(mobile), code)
  if (!process.env.VITEST) console.warn(`短信 ${mobile}: 您的验证码是 ${code}`)
}

/** The code last sent to a number, for tests. */
export const readSms = (mobile: string | number) => codes.get(String(mobile))

/** Refuses a wrong code. A code can be used once. */
export function checkCode(mobile: string | number, code: string | number) {
  if (!code || codes.get(String(mobile)) !== String(code)) refuse('验证码错误')
  codes.delete(String(mobile))
  sentAt.delete(String(mobile))
}
