import { openEveryPage } from './every-page'

openEveryPage(2, 4)
