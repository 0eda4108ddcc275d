import { appVersionApi } from '../src/server/app-update.ts'
import { answer } from './answer.ts'

/** There is never a newer version: client and demo mall are built together. */
answer(appVersionApi.latest, () => null)
