import { decompressPremiereProject } from './decompressPremiereProject'
import { extractProjectZip } from './extractProjectZip'
import { indexObjects } from './premiereObjects'
import { type PremiereSequence, readSequences } from './readSequences'

export type ImportedProject = {
  name: string
  /** The longest one comes first. */
  sequences: PremiereSequence[]
  files: File[]
}

/** The project of another program, alone or in an archive with its media. */
export async function readProjectFiles(file: File): Promise<ImportedProject> {
  const isZip = /\.zip$/i.test(file.name)
  const { prprojFile, mediaFiles } = isZip ? await extractProjectZip(file) : { prprojFile: file, mediaFiles: [] }
  if (!prprojFile) throw new Error('There is no Premiere Pro project in this ZIP file.')
  const document = new DOMParser().parseFromString(await decompressPremiereProject(prprojFile), 'application/xml')
  const clipCount = ({ videoTracks, audioTracks }: PremiereSequence) =>
    [...videoTracks, ...audioTracks].reduce((sum, { clips }) => sum + clips.length, 0)
  const lengthOf = ({ durationTicks, videoTracks, audioTracks }: PremiereSequence) =>
    Math.max(
      durationTicks,
      ...[...videoTracks, ...audioTracks].flatMap(({ clips }) => clips.map((one) => one.endTicks)),
    )
  const sequences = readSequences(document, indexObjects(document))
    .filter((sequence) => clipCount(sequence) > 0)
    .toSorted((first, second) => lengthOf(second) - lengthOf(first))
  if (sequences.length === 0) throw new Error('This Premiere Pro project has no sequence with clips in it.')
  return { name: prprojFile.name.replace(/\.prproj$/i, ''), sequences, files: mediaFiles }
}
