import { openSheet } from './sheet'

/** Reads a bar code or QR code with the camera, from a picture or typed; undefined when the user gives up. */
export const scan = (): Promise<string | undefined> => openSheet(() => import('./ScannerSheet.vue'), {})
