import { ref } from 'vue'
import { identityApi } from '@/server/identity'
import { get, showError } from '@/session/request'
import { returnToOwnMall } from '@/session/session'

/** The mall's settings for new members: whether the agreement starts ticked, and whether they may name an inviter. */
export function useInviteConfig() {
  returnToOwnMall()
  const agreed = ref(false)
  const isInvited = ref(false)
  get(identityApi.inviteSettings).then(config => {
    if (config?.is_checked_agreement) agreed.value = true
    isInvited.value = config?.is_invite_register === 1
  }, showError)
  return { agreed, isInvited }
}
