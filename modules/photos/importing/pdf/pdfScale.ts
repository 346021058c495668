import { type BlendMode, canvasModes } from '~/modules/photos/model/photoLayer'

export const pdfBlendModeToPhoto = (name: unknown): BlendMode =>
  canvasModes.find((mode) => mode === String(name).trim().toLowerCase()) ?? 'normal'

/** Pages are enlarged up to twice, and never made smaller. */
export const pageScale = ({ width, height }: { width: number; height: number }): number =>
  Math.max(1, Math.min(2, 2400 / Math.max(1, width, height)))
