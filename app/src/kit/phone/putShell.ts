import { phoneShell } from './phoneShell'

phoneShell()
