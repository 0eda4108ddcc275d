import { appVersionApi } from '../src/server/app-update.ts'
import { answer } from './answer.ts'

/** Nothing newer than the client itself: both come from the same folder. */
answer(appVersionApi.latest, () => null)
