import { onBeforeUnmount, type Ref, watch } from 'vue'
import { usePage } from '@/shell/use-page'

/** Pauses a player while its page is hidden, and ends its download when it is removed. */
export function stopWithPage(player: Readonly<Ref<HTMLMediaElement | null>>) {
  const { isOnTop, onHide } = usePage()
  onHide(() => player.value?.pause())
  // A player that starts by itself may have loaded only after another page was opened.
  watch(player, element => element?.addEventListener('play', () => isOnTop() || element.pause()))
  onBeforeUnmount(() => {
    player.value?.removeAttribute('src')
    player.value?.load()
  })
}
