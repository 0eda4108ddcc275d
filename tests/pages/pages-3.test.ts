import { openEveryPage } from './every-page'

openEveryPage(2, 8)
