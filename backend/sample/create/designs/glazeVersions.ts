import { halden, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { glazeVersions } from './autumnGlazes'
import { pictureOf } from './pictureOf'

const design = sampleId('Autumn glazes')
const [maya, aiko] = [sampleId('Maya Okafor'), sampleId('Aiko Maeda')]

const saves: [by: string, day: number, clock: string][] = [
  [maya, -6, '10:24'],
  [maya, -6, '11:50'],
  [aiko, -4, '14:10'],
  [aiko, -4, '15:35'],
  [maya, -1, '14:32'],
  [aiko, 0, '08:40'],
]

const versions = saves.map(([by, day, clock], index) => ({
  number: index + 1,
  pages: glazeVersions[index] ?? [],
  file: `${halden}/${design}/${sampleId(`Autumn glazes, version ${index + 1}`)}.json`,
  by,
  at: (start: SampleStart) => start.at(day, clock),
}))

/** Where the design itself keeps its newest content. */
export const newestGlazes = {
  content: null,
  content_storage_key: versions.at(-1)?.file,
  current_version: versions.length,
}

export const glazeVersionRows = (start: SampleStart) =>
  versions.map(({ number, pages, file, by, at }) => ({
    id: sampleId(`Version ${number} of Autumn glazes`),
    workspace_id: halden,
    design_id: design,
    project_type: 'design',
    version_number: number,
    content_storage_key: file,
    thumbnail_url: pictureOf(pages[0]),
    created_by: by,
    created_at: at(start),
  }))

export const glazeVersionFiles = () =>
  versions.map(({ file, pages, by }) => ({
    bucket: 'design-content',
    name: file,
    type: 'application/json',
    content: JSON.stringify({ pages }),
    by,
  }))
