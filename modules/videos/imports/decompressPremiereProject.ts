/** More text could not be read into the memory of a page. */
const largest = 500 * 1024 ** 2

const tooLarge = () => new Error('This Premiere Pro project is larger than 500 MB and can’t be read here.')

/** The text of a project file, which is packed. It stops where a small file becomes far too large. */
export async function decompressPremiereProject(file: Blob): Promise<string> {
  if (typeof DecompressionStream === 'undefined')
    throw new Error(
      'Your browser does not support decompressing Premiere Pro files. Please use a recent version of Chrome, Firefox, or Safari.',
    )
  try {
    const reader = file.stream().pipeThrough(new DecompressionStream('gzip')).getReader()
    const decoder = new TextDecoder()
    const pieces: string[] = []
    let size = 0
    for (;;) {
      // oxlint-disable-next-line no-await-in-loop -- a stream comes piece by piece
      const { done, value } = await reader.read()
      if (done) break
      size += value.length
      if (size > largest) {
        void reader.cancel()
        throw tooLarge()
      }
      pieces.push(decoder.decode(value, { stream: true }))
    }
    const text = pieces.join('') + decoder.decode()
    if (/^\s*(<\?xml|<PremiereData)/.test(text.slice(0, 1000))) return text
    throw new Error('The decompressed file does not contain valid Premiere Pro project data.')
  } catch (error) {
    if (error instanceof Error && error.message.includes('Premiere')) throw error
    throw new Error(
      'Failed to decompress the Premiere Pro project file. Make sure the file is a valid .prproj file and is not corrupted.',
      { cause: error },
    )
  }
}
