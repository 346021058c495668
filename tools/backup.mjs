import { installPackages } from './install.mjs'
import { runProgram } from './releases.mjs'

installPackages()
await runProgram('backup')
