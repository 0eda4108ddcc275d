import './shell/older-browsers'
import { startPhone, startServices } from './start'

void startPhone('#app')
setTimeout(startServices, 1000)
