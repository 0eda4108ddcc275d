/** The page that reports a success, with a button back. */
export const resultOf = (successName: string) =>
  ['plugins/extensions/cloudInventory/deliverySuccess/deliverySuccess', { successName, btnName: '返回' }] as const
