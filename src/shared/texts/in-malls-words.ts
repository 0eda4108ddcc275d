import { words } from '@/session/mall-config'

/** Puts the mall's words for balance, points and red packets into a text of the client's. */
export const inMallsWords = (text: string) =>
  text.replace('余额', words.balance).replace('积分', words.points).replace('红包', words.redPacket)
