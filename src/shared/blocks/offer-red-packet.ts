/** Invites to grab a red packet, over the page. Home carries nothing of it until somebody taps. */
export async function offerRedPacket() {
  const { openSheet } = await import('@/shell/sheet')
  await openSheet(() => import('./RedPacketDialog.vue'), {})
}
