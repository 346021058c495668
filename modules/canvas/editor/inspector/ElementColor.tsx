import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { type AlphaColor, readAlphaColor, writeAlphaColor } from './alphaColor'
import { ColorAlphaInput } from './ColorAlphaInput'
import { sharedValue, useElementChange } from './useElementChange'
import { useDesignSwatches } from './useDesignSwatches'

type Props = {
  label: string
  elements: CanvasElement[]
  read: (element: CanvasElement) => unknown
  write: (color: string, element: CanvasElement) => ElementPatch
  /** What words have, in place of what the elements say; nothing where they differ. */
  shown?: { color: string | undefined }
}

const none: CanvasElement = { id: '', type: 'rectangle' }

/** A colour of all chosen elements, with those that the design uses at hand. Each keeps what is not changed. */
export function ElementColor({ label, elements, read, write, shown }: Props) {
  const swatches = useDesignSwatches()
  const { canChange, changeLive, settle } = useElementChange(elements, write('#000000', elements[0] ?? none))
  const colorOf = (element: CanvasElement) => readAlphaColor(read(element))
  const wanted = shown && (shown.color === undefined ? undefined : readAlphaColor(shown.color))
  const set = (part: Partial<AlphaColor>) =>
    changeLive((element) => write(writeAlphaColor({ ...colorOf(element), ...part }), element))
  return (
    <ColorAlphaInput
      label={label}
      disabled={!canChange}
      color={shown ? wanted?.color : sharedValue(elements, (element) => colorOf(element).color)}
      opacity={shown ? wanted?.opacity : sharedValue(elements, (element) => colorOf(element).opacity)}
      swatches={swatches}
      onColor={(color) => set({ color: color.slice(0, 7) })}
      onOpacity={(opacity) => set({ opacity })}
      onCommit={settle}
    />
  )
}
