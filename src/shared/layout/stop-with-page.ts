import { onBeforeUnmount, type Ref } from 'vue'
import { usePage } from '@/shell/use-page'

/** Pauses a player while its page is hidden, and ends its download when it is removed. */
export function stopWithPage(player: Readonly<Ref<HTMLMediaElement | null>>) {
  usePage().onHide(() => player.value?.pause())
  onBeforeUnmount(() => {
    player.value?.removeAttribute('src')
    player.value?.load()
  })
}
