import './shell/older-browsers'
import './shell/text-zoom'
import { startPhone, startServices } from './start'

void startPhone('#app')
setTimeout(startServices, 1000)
