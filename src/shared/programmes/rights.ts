import type { RightsLevel } from '@/server/programme'
import { unlessMissing } from '@/shared/texts/unless-missing'

interface Holder {
  nickname: string
  avatar_url?: string
  user_id: number | string
  level_name?: string
}

/** The rights of each level in a programme, and the member's own level. */
export const rightsOf = (info: () => Promise<Holder | undefined>, levels: () => Promise<readonly RightsLevel[]>) => ({
  async member() {
    const holder = await info()
    if (!holder) return undefined
    const { nickname, avatar_url, user_id, level_name } = holder
    return {
      name: nickname,
      picture: avatar_url,
      facts: [unlessMissing`账号ID: ${user_id}`, unlessMissing`等级:${level_name}`],
    }
  },
  levels,
})
