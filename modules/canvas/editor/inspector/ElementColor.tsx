import { useTranslation } from 'react-i18next'
import type { CanvasElement, ElementPatch } from '~/modules/create/services/page/element'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { ColorAlphaInput } from './ColorAlphaInput'
import { sharedValue, useElementChange } from './useElementChange'
import { colorSwatches } from './usedColors'

type Props = {
  label: string
  elements: CanvasElement[]
  read: (element: CanvasElement) => unknown
  write: (color: string, element: CanvasElement) => ElementPatch
}

const none: CanvasElement = { id: '', type: 'rectangle' }

/** A colour of all chosen elements, with those that the design uses at hand. */
export function ElementColor({ label, elements, read, write }: Props) {
  const { t } = useTranslation('editor')
  const { store } = useCanvasEditor().design
  const { canChange, changeLive, settle } = useElementChange(elements, write('#000000', elements[0] ?? none))
  const color = sharedValue(elements, (element) => read(element) ?? null)
  return (
    <ColorAlphaInput
      label={label}
      disabled={!canChange}
      value={typeof color === 'string' ? color : undefined}
      placeholder={color === undefined ? t('text.mixed', 'Mixed') : undefined}
      swatches={colorSwatches(store.pages.get())}
      onChange={(next) => changeLive((element) => write(next, element))}
      onCommit={settle}
    />
  )
}
