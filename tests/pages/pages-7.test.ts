import { openEveryPage } from './every-page'

openEveryPage(6, 8)
