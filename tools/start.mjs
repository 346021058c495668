import { writeFileSync } from 'node:fs'
import { installPackages } from './install.mjs'
import { checkNames } from './names.mjs'
import { run } from './run.mjs'
import { readMark, sourceMark } from './sourceMark.mjs'

installPackages()
const mark = sourceMark()
if (readMark('.build/mark') !== mark) {
  try {
    checkNames()
  } catch (error) {
    console.error(error.message)
    process.exit(1)
  }
  console.log('Building…')
  const { buildBackend } = await import('./buildBackend.mjs')
  const [page] = await Promise.all([run('node tools/buildPage.mjs'), buildBackend()])
  if (!page.isGood) {
    console.error(page.output)
    process.exit(1)
  }
  writeFileSync('.build/mark', mark)
}
await import('../.build/backend/main.js')
