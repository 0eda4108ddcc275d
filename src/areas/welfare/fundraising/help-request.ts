import type { HelpRequest } from '@/server/fundraising'
import { readList } from '@/shared/texts/read-json'
import { told } from '@/shared/texts/told'

const states: Record<string, string> = { 0: '申请中', 1: '已审核', [-1]: '已驳回' }
export const stateOf = ({ status }: HelpRequest) => states[String(status)] ?? '已完成'

/** A request for help as lists show it. */
export interface HelpCard {
  id: number
  title: string
  picture?: string
  /** How much of the goal has come in, in percent. */
  part: number
  /** Who needs it, with the picture of who asks. */
  name: string
  face?: string
  sums: readonly string[]
  about: string
}

export const cardOf = (request: HelpRequest): HelpCard => {
  const { id, help_title, total_price, cur_price, patient_name, sex, age, disease, user } = request
  return {
    id,
    title: help_title,
    picture: readList<string>(request.medical_prove_imgs)[0],
    part: Number(total_price) ? Math.min(100, (Number(cur_price || 0) / Number(total_price)) * 100) : 0,
    name: patient_name,
    face: user?.avatar_url,
    sums: [told`急需${total_price}元`, told`已筹${cur_price}元`],
    about: [patient_name, Number(sex) === 1 ? '男' : '女', age && `${age}岁`, disease].filter(Boolean).join(' '),
  }
}
