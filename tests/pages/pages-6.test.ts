import { openEveryPage } from './every-page'

openEveryPage(5, 8)
