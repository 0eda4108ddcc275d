import { openEveryPage } from './every-page'

openEveryPage(0, 8)
