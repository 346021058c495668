import { getCompositeImageData, readPsd, type ReadOptions } from 'ag-psd'
import { readPsdHead, withoutLayers } from './psdHead'
import { inEightBits, type Pixels } from './psdPixels'

/** What is read of a file, and when. */
export const psdOptions: ReadOptions = {
  useRawData: true,
  useImageData: true,
  skipThumbnail: true,
  skipLinkedFilesData: true,
  // Selections that somebody has saved are told from clear places by their names.
  imageResourcesWhitelist: ['resolutionInfo', 'globalAngle', 'versionInfo', 'alphaChannelNames'],
}

/** The picture of all layers together, which most files hold beside them. The layers are not even read. */
export async function readPsdComposite(file: Blob): Promise<Pixels | undefined> {
  const head = await readPsdHead(file)
  const psd = readPsd(await (head ? withoutLayers(file, head) : file).arrayBuffer(), {
    ...psdOptions,
    skipLayerImageData: true,
  })
  if (psd.imageResources?.versionInfo?.hasRealMergedData === false) return undefined
  if (head?.isClear && psd.rawCompositeDataInfo) psd.rawCompositeDataInfo.globalAlpha = true
  const picture = getCompositeImageData(psd)
  return picture && inEightBits(picture)
}
