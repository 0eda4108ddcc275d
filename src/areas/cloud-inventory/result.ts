/** The address of the page that reports a success and has a button back. */
export const resultOf = (successName: string) =>
  ['plugins/extensions/cloudInventory/deliverySuccess/deliverySuccess', { successName, btnName: '返回' }] as const
