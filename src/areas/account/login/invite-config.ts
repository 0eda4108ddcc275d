import { ref } from 'vue'
import { identityApi } from '@/server/identity'
import { askMall, showError } from '@/session/request'
import { returnToOwnMall } from '@/session/session'

/** The mall's settings for new members: whether the agreement starts ticked, and whether they may name an inviter. */
export function useInviteConfig() {
  // Members log in and register at this client's own mall, even if a link has led to another one.
  returnToOwnMall()
  const agreed = ref(false)
  const canNameInviter = ref(false)
  askMall(identityApi.inviteSettings).then(config => {
    if (config?.is_checked_agreement) agreed.value = true
    canNameInviter.value = config?.is_invite_register === 1
  }, showError)
  return { agreed, canNameInviter }
}
