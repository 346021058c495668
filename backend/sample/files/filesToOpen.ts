/*
 * Sample documents made with other programs, each given as an asset row and as stored content. One
 * list is prepared at load time with ids and storage keys, and both `rows` and `files` read it, so
 * a row and its stored object carry the same key.
 */
import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { glazeBook } from './assets/glazeBook'
import { sheetPicture } from './assets/manuals'
import { slidesFile, slidesType } from './assets/slidesFile'

const layoutType = 'application/vnd.adobe.indesign-idml-package'
/**
 * Built once and used twice. The second file takes only the first half of the bytes, and since a
 * zip keeps its directory at the end, that half cannot be opened as an archive.
 */
const book = glazeBook()

/** Made with other programs, to go on with here. One of them did not come through the mail in one piece. */
const files = [
  { name: 'glaze-book.idml', mime: layoutType, content: book },
  { name: 'glaze-book, from mail.idml', mime: layoutType, content: book.subarray(0, book.length / 2) },
  {
    name: 'spring-fair.pptx',
    mime: slidesType,
    content: slidesFile([
      { title: 'Spring fair', text: 'Hall 3, booth 12', ground: '33483f', ink: 'f4ead9' },
      { title: 'New on the shelf', text: 'Cobalt, celadon and ochre', ground: 'f4ead9', ink: '33483f' },
      { title: 'Orders until Friday', text: 'sales@halden.example', ground: 'b8563a', ink: 'ffffff' },
    ]),
  },
].map((file) => {
  // Derived from the file name, so two entries with one name would share their id and keys.
  const place = sampleId(`File ${file.name}`)
  // Takes what follows the last dot: `glaze-book, from mail.idml` gives `idml`.
  const ending = file.name.split('.').at(-1)
  return {
    ...file,
    id: place,
    storageKey: `${sampleId('Priya Raman')}/${place}.${ending}`,
    previewKey: `${halden}/assets/${place}/preview.svg`,
  }
})

const priya = sampleId('Priya Raman')
const folder = sampleId('Folder Files to open')

export default sample({
  rows: (start) => ({
    folders: [{ id: folder, workspace_id: halden, name: 'From the agency', user_id: priya, created_by: priya }],
    // Longer ago than Home looks back.
    assets: files.map(({ id, name, mime, content, storageKey, previewKey }, index) => ({
      id,
      workspace_id: halden,
      folder_id: folder,
      user_id: priya,
      name,
      type: 'document',
      url: `/storage/v1/object/assets/${storageKey}`,
      size: content.length,
      metadata: { storageKey, mimeType: mime, thumbKey: previewKey, previewKey },
      created_by: priya,
      created_at: start.at(-70 - index, '10:00'),
    })),
  }),
  // Two objects for each file, its content and a preview. The preview is the same drawn sheet each
  // time, not a rendering of the content.
  files: () =>
    files.flatMap(({ mime, content, storageKey, previewKey }) => [
      { bucket: 'assets', name: storageKey, type: mime, content, by: priya },
      { bucket: 'assets', name: previewKey, type: 'image/svg+xml', content: sheetPicture('#1f3f6e'), by: priya },
    ]),
})
