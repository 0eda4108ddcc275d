import { openEveryPage } from './every-page'

openEveryPage(3, 8)
