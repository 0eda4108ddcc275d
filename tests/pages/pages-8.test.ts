import { openEveryPage } from './every-page'

openEveryPage(7, 8)
