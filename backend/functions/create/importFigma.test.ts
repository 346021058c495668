import { expect, it } from 'vitest'
import { callFunction, newPerson } from '~/tools/testPeople'

it('lists the frames of a file, draws chosen ones, and says what is missing', async () => {
  const { client } = await newPerson()
  const link = 'https://www.figma.com/design/aB3dE5gH7jK9mN1pQ3sT5v/Web-shop'
  const ask = (more: object) => callFunction(client, 'import-figma', { figma_url: link, figma_token: 'kiln', ...more })
  const listed = await ask({})
  expect(listed).toMatchObject({ name: 'Web shop' })
  expect(listed).toHaveProperty('frames.length', 60)
  const page = { id: '0:1', name: 'Phone' }
  expect(listed).toHaveProperty('frames.6', {
    nodeId: '1:7',
    name: 'Screen 7',
    page,
    x: 3500,
    y: 0,
    width: 390,
    height: 844,
  })
  expect(await ask({ node_ids: ['1:7'], format: 'svg' })).toMatchObject({
    pictures: { '1:7': expect.stringContaining('Screen 7') },
  })
  expect(await ask({ figma_token: 'stranger' })).toEqual({ refused: 400 })
  expect(await ask({ figma_url: 'https://www.figma.com/design/' })).toEqual({ refused: 400 })
})
