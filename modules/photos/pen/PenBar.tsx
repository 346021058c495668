/*
 * Shows the actions that fit the present state of the pen. Without a path there is just a hint and
 * the done button. With one, the path can become a selection, and what was freshly drawn can also
 * become a shape or a mask, or be discarded. A chosen point adds controls for its kind and for
 * deleting it. The work itself is done by the functions of the pen, which get the editor.
 */
import { Eclipse, Shapes, SquareDashed, Trash2, X } from 'lucide-react'
import { useChosenLayers, useHasWords, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { Act } from '~/modules/photos/selections/SelectionBar'
import { DoneButton } from '~/modules/photos/stage/ToolBars'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { maskByPath, pathToShape, selectPath } from './pathActs'
import { chosenAnchor, penPaths, removeAnchor, switchAnchor } from './pen'
import { dropPath } from './penGesture'

/** What becomes of the path, and of the point that is chosen on it. */
export function PenBar() {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { drawn, isDrawing } = useObservable(editor.pen)
  // The result is not used: penPaths and chosenAnchor read the chosen layers from the editor
  // themselves, so this view has to follow the choice as well.
  useChosenLayers()
  const hasWords = useHasWords()
  const paths = penPaths(editor)
  // While a path is being drawn its points have no controls here, even if the state still names a
  // chosen one.
  const anchor = isDrawing ? undefined : chosenAnchor(editor)
  if (paths.length === 0)
    return (
      <>
        <p className="px-2 text-sm">{t('pen.hint', 'Click to set corners, drag to draw curves')}</p>
        <DoneButton />
      </>
    )
  // Any kind of point other than a corner is shown as a curve. The radio group passes no value on,
  // because switchAnchor turns the present kind into the other one. The path of a chosen shape is
  // offered for selection only, as drawn is empty then.
  return (
    <>
      {anchor && (
        <>
          <SegmentedRadioGroup
            size="sm"
            hideLabel
            label={t('editor:points.kind', 'Kind of point')}
            value={anchor.type === 'corner' ? 'corner' : 'curve'}
            onChange={() => switchAnchor(editor)}
            options={[
              { value: 'corner', label: t('editor:points.corner', 'Corner') },
              { value: 'curve', label: t('pen.curve', 'Curve') },
            ]}
          />
          <IconButton
            icon={Trash2}
            label={t('editor:points.delete', 'Delete point')}
            tooltipSide="top"
            onClick={() => removeAnchor(editor)}
          />
        </>
      )}
      <Act
        icon={SquareDashed}
        label={t('pen.selection', 'Selection')}
        hasWords={hasWords}
        onClick={() => void selectPath(editor)}
      />
      {drawn.length > 0 && (
        <>
          <Act icon={Shapes} label={t('tool.shape', 'Shape')} hasWords={hasWords} onClick={() => pathToShape(editor)} />
          <Act
            icon={Eclipse}
            label={t('tool.mask', 'Mask')}
            hasWords={hasWords}
            onClick={() => void maskByPath(editor)}
          />
          <IconButton
            icon={X}
            label={t('pen.drop', 'Discard path')}
            tooltipSide="top"
            onClick={() => dropPath(editor)}
          />
        </>
      )}
      <DoneButton />
    </>
  )
}
