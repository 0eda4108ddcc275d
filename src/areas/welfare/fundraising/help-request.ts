import { type HelpRequest, HelpStatus } from '@/server/fundraising'
import { cents } from '@/shared/texts/money'
import { readList } from '@/shared/texts/read-json'
import { unlessMissing } from '@/shared/texts/unless-missing'

const texts: Partial<Record<number, string>> = {
  [HelpStatus.inReview]: '申请中',
  [HelpStatus.approved]: '已审核',
  [HelpStatus.refused]: '已驳回',
}
export const statusText = ({ status }: HelpRequest) => texts[status] ?? '已完成'

/** A request for help as lists show it. */
export interface HelpCard {
  id: number
  title: string
  picture?: string
  /** The part of the goal that was raised. */
  percent: number
  /** The patient's. */
  name: string
  /** The avatar of the member who asks. */
  avatar?: string
  sums: readonly string[]
  /** The patient's name, sex, age and illness. */
  patientText: string
}

export const cardOf = (request: HelpRequest): HelpCard => {
  const { id, help_title, total_price, cur_price, patient_name, sex, age, disease, user } = request
  return {
    id,
    title: help_title,
    picture: readList<string>(request.medical_prove_imgs)[0],
    percent: cents(total_price) ? Math.min(100, (cents(cur_price) / cents(total_price)) * 100) : 0,
    name: patient_name,
    avatar: user?.avatar_url,
    sums: [unlessMissing`急需${total_price}元`, unlessMissing`已筹${cur_price}元`],
    patientText: [patient_name, Number(sex) === 1 ? '男' : '女', age && `${age}岁`, disease].filter(Boolean).join(' '),
  }
}
