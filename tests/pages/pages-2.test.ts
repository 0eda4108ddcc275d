import { openEveryPage } from './every-page'

openEveryPage(1, 8)
