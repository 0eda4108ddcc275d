import { openEveryPage } from './every-page'

openEveryPage(4, 8)
