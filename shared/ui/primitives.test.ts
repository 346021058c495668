import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

it('has one copy of the layers, or a menu inside a dialog could not be clicked', () => {
  const copies = readFileSync('package-lock.json', 'utf8').match(/node_modules\/@radix-ui\/react-dismissable-layer"/g)
  expect(copies).toHaveLength(1)
})
