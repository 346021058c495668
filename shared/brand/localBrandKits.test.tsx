import { expect, it } from 'vitest'
import { localKits } from './localBrandKits'

it('keeps kits of somebody who is not signed in until they are taken over', () => {
  const kit = localKits.create('Brand')
  expect(kit).toMatchObject({ id: expect.stringMatching(/^local-\d+$/), workspaceId: 'local', colors: [] })
  localKits.update({ ...kit, colors: [{ name: 'Pine', value: '#33483f', role: 'custom' }] })
  expect(localKits.get()).toMatchObject([{ id: kit.id, colors: [{ name: 'Pine' }] }])
  localKits.remove(kit.id)
  expect(localKits.get()).toEqual([])
})
