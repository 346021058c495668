import { beforeAll, expect, it } from 'vitest'
import { cutOutBackdrop } from '~/backend/server/pictures/cutOutBackdrop'
import { callFunction, newTeam, newVisitor } from '~/tools/testPeople'

type Client = ReturnType<typeof newVisitor>
type Colour = [red: number, green: number, blue: number]
const side = 20

/** An uncompressed TIFF file, as small as one can be. */
function tiffOf(colourAt: (x: number, y: number) => Colour): Buffer<ArrayBuffer> {
  const pixels = Array.from({ length: side * side }, (_, at) => colourAt(at % side, Math.floor(at / side))).flat()
  const fields = [
    [256, side],
    [257, side],
    [258, 8],
    [259, 1],
    [262, 2],
    [273, 200],
    [277, 3],
    [278, side],
    [279, pixels.length],
  ]
  const file = Buffer.alloc(200 + pixels.length)
  file.write('II*\0')
  file.writeUInt32LE(8, 4)
  file.writeUInt16LE(fields.length, 8)
  for (const [at, [tag = 0, value = 0]] of fields.entries()) {
    file.writeUInt16LE(tag, 10 + at * 12)
    file.writeUInt16LE(4, 12 + at * 12)
    file.writeUInt32LE(1, 14 + at * 12)
    file.writeUInt32LE(value, 18 + at * 12)
  }
  file.set(pixels, 200)
  return file
}

const isCup = (x: number, y: number) => x > 5 && x < 14 && y > 5 && y < 14
const cup = tiffOf((x, y) => (isCup(x, y) ? [49, 85, 140] : [240, 238, 230]))
const garden = tiffOf((x, y) => [(x * 97) % 256, (y * 53) % 256, (x * y * 31) % 256])

let team: Awaited<ReturnType<typeof newTeam<'owner'>>>
let stranger: Awaited<ReturnType<typeof newTeam<'owner'>>>
beforeAll(async () => {
  ;[team, stranger] = await Promise.all([newTeam('owner'), newTeam('owner')])
})

async function stored(picture: Buffer<ArrayBuffer>): Promise<string> {
  const { client, userId } = team.people.owner
  const key = `${userId}/${crypto.randomUUID()}.tiff`
  const { error } = await client.storage.from('assets').upload(key, picture, { contentType: 'image/tiff' })
  if (error) throw error
  return `${process.env.TEST_BACKEND}/storage/v1/object/authenticated/assets/${key}`
}
const remove = (client: Client, imageUrl: string) => callFunction(client, 'remove-background', { imageUrl })

it('cuts out what stands before an even backdrop, for those who may read the picture', async () => {
  const address = await stored(cup)
  expect(await remove(team.people.owner.client, address)).toMatchObject({
    imageUrl: expect.stringMatching(/^data:image\/png;base64,iVBOR/),
  })
  expect(await remove(stranger.people.owner.client, address)).toEqual({ refused: 404 })
  expect(await remove(newVisitor(), address)).toEqual({ refused: 401 })
})

it('says that it needs a service for any other backdrop, and takes no pictures from elsewhere', async () => {
  const { client } = team.people.owner
  expect(await remove(client, await stored(garden))).toEqual({ refused: 501 })
  for (const elsewhere of ['https://halden.example/cup.png', '/storage/v1/object/sign/assets/%E0%A4%A']) {
    expect(await remove(client, elsewhere)).toEqual({ refused: 400 })
  }
})

/** 64 pixels wide: red to the left, blue to the right. */
const photo = Buffer.from(
  'AAAAHGZ0eXBoZWljAAAAAG1pZjFoZWljbWlhZgAAAa1tZXRhAAAAAAAAACFoZGxyAAAAAAAAAABwaWN0AAAAAAAAAAAAAAAAAAAAAA5waXRtAA' +
    'AAAAACAAAAEGlkYXQAAAAAAEAAMAAAADhpbG9jAQAAAERAAAIAAQAAAAAAAAHRAAEAAAAAAAAAYAACAAEAAAAAAAAAAQAAAAAAAAAIAAAAOGlp' +
    'bmYAAAAAAAIAAAAVaW5mZQIAAAEAAQAAaHZjMQAAAAAVaW5mZQIAAAAAAgAAZ3JpZAAAAADYaXBycAAAALZpcGNvAAAAdmh2Y0MBA3AAAAAAAA' +
    'AAAAAe8AD8/fj4AAAPAyAAAQAYQAEMAf//A3AAAAMAkAAAAwAAAwAeugJAIQABACpCAQEDcAAAAwCQAAADAAADAB6gIIEFlurkprm4EBAwIAAA' +
    'AwAgAAADACEiAAEABkQBwXPAiQAAABRpc3BlAAAAAAAAAEAAAABAAAAAFGlzcGUAAAAAAAAAQAAAADAAAAAQcGl4aQAAAAADCAgIAAAAGmlwbW' +
    'EAAAAAAAAAAgABAoECAAICA4QAAAAaaXJlZgAAAAAAAAAOZGltZwACAAEAAQAAAGhtZGF0AAAAXCgBrxOA9SeBP/+flH/85eeH02QTE//t1UI/' +
    'nB8f/h8jeJJThIjgsNbRNuXaizOJGZ4DQW8/tjxHAGVHyYzdvFd/8hfzJuwWYPysg6PjfHijtvV+teHtCSc9U6tW',
  'base64',
)

it('makes a PNG of a TIFF file and a JPEG of a HEIC photo, and says what it cannot read', async () => {
  const convert = async (file: Buffer<ArrayBuffer>) => {
    const body = new FormData()
    body.append('file', new Blob([file]), 'cup.tiff')
    return (await team.people.owner.client.functions.invoke('convert-tiff', { body })).data
  }
  expect(await convert(cup)).toMatchObject({ success: true, width: side, height: side })
  expect(await convert(photo)).toMatchObject({
    success: true,
    base64: expect.stringMatching(/^\/9j\//),
    type: 'image/jpeg',
    width: 64,
    height: 48,
  })
  expect(await convert(cup.subarray(0, 60))).toMatchObject({ success: false, error: 'The image could not be read' })
  expect(await convert(Buffer.from('no picture'))).toMatchObject({
    success: false,
    error: 'This is neither a TIFF nor a HEIC file',
  })
})

it('sees through a handle, and keeps the light on the glaze', () => {
  const size = 60
  const pixels = new Uint8Array(size * size * 4).fill(255)
  const paint = (from: number, to: number, value: number) => {
    for (let y = from; y < to; y++)
      for (let x = from; x < to; x++) pixels.fill(value, (y * size + x) * 4, (y * size + x) * 4 + 3)
  }
  paint(10, 50, 40)
  paint(20, 30, 255)
  paint(40, 42, 255)
  expect(cutOutBackdrop(pixels, size, size)).toBe(true)
  const opacityAt = (place: number) => pixels[(place * size + place) * 4 + 3]
  expect([0, 15, 25, 41].map(opacityAt)).toEqual([0, 255, 0, 255])
})
