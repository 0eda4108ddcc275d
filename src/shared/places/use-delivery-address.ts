import { computed, ref, shallowRef, watch } from 'vue'
import type { Address } from '@/server/address'
import { userApi } from '@/server/user'
import { askMall, showError } from '@/session/request'
import { refusals } from '@/shell/changes'
import { storedInTab } from '@/shell/storage'
import { usePage } from '@/shell/use-page'

/** The id of the chosen or newly added address, for the form that opened the address book. */
export const formAddressId = storedInTab<number>('form_address_id')
/** The whole chosen address, for the form that ships goods from the older cloud inventory. */
export const pickerAddress = storedInTab<Address>('picker_address')
/** The `chosenId` of the order form that was shown last: the stored choice belongs to that form. */
let shownLast: object | undefined

/**
 * The delivery address of an order form: the chosen one, or the member's `usual` one, which is null if they have none.
 * The choice is kept for the next form if this one is left without ordering, unless `forgetsChoiceOnClose`, such as after
 * the mall has refused the address.
 */
export function useDeliveryAddress(
  usual: () => Address | null | undefined,
  { forgetsChoiceOnClose = () => false }: { forgetsChoiceOnClose?: () => boolean } = {},
) {
  const { isOnTop, onShow, onUnload, choose } = usePage()
  /** The id of the chosen address, or 0. */
  const chosenId = ref(formAddressId.get() || 0)
  /** Null when it couldn't be looked up: the member then chooses again, and doesn't get the usual one unnoticed. */
  const chosen = shallowRef<Address | null>()

  async function findChosen() {
    // Another form over this one may have changed the stored choice, and a new default address removes it.
    if (shownLast !== chosenId || formAddressId.get() === undefined) formAddressId.set(chosenId.value)
    shownLast = chosenId
    const wanted = (chosenId.value = formAddressId.get() || 0)
    if (!wanted) return
    try {
      const found = await askMall(userApi.address, { id: wanted })
      if (chosenId.value !== wanted) return
      if (found && 'id' in found) return void (chosen.value = found)
      formAddressId.remove()
    } catch (error) {
      // The shown address stays: a busy mall may refuse to look it up. For a deleted one, the answer is empty.
      if (chosenId.value !== wanted || chosen.value?.id === wanted) return
      chosen.value = null
      showError(error)
    }
    // An address that can't be shown isn't used.
    chosenId.value = 0
  }
  onShow(findChosen)
  // The mall may have refused the order because the address was deleted on another phone.
  watch(refusals, () => isOnTop() && void findChosen())
  onUnload(way => (way !== 'back' || forgetsChoiceOnClose()) && formAddressId.remove())

  return {
    chosenId,
    address: computed(() => {
      if (!chosenId.value) return (chosen.value !== null && usual()) || undefined
      return chosen.value?.id === chosenId.value ? chosen.value : undefined
    }),
    /** Opens the address book, or the form for the first address. */
    async choose() {
      const hasNone = !chosenId.value && usual() === null
      // `form` and `name` make these pages keep the address in `formAddressId`.
      const picked = await (hasNone
        ? choose<Address>('pages/user/address/edit', { id: 0, form: 'submit' })
        : choose<Address>('pages/user/address/list', { name: 'cart' }))
      if (picked) chosen.value = picked
    },
  }
}
