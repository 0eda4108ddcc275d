/** The page that says how it ended, and goes back to where it began. */
export const resultOf = (successName: string) =>
  ['plugins/extensions/cloudInventory/deliverySuccess/deliverySuccess', { successName, btnName: '返回' }] as const
