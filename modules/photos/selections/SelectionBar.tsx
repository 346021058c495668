import {
  CircleDashed,
  Eclipse,
  Ellipsis,
  Feather,
  type LucideIcon,
  Scissors,
  SquaresSubtract,
  SquaresUnite,
  X,
} from 'lucide-react'
import { useState } from 'react'
import type { ReshapeKind } from '~/modules/photos/desk/deskOrders'
import { type PhotoEditor, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { Popover } from '~/shared/ui/Popover'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { clearSelected, cutToLayer, healSelected, maskBySelection, selectLayerPixels } from './selectionActs'
import { deselect, select } from './selectionCommands'
import { selectSubject } from './selectSubject'

type Reshaping = { by: ReshapeKind; label: Text; size: number }

/** Each with the size that it begins with, in pixels of the photo. */
const reshapings: Reshaping[] = [
  { by: 'grow', label: text('photos:selection.grow', 'Grow'), size: 5 },
  { by: 'shrink', label: text('photos:selection.shrink', 'Shrink'), size: 5 },
  { by: 'smooth', label: text('photos:selection.smooth', 'Smooth'), size: 4 },
  { by: 'fillHoles', label: text('photos:selection.fillHoles', 'Fill holes'), size: 20 },
  { by: 'removeSpecks', label: text('photos:selection.removeSpecks', 'Remove specks'), size: 20 },
]
const feather: Reshaping = { by: 'feather', label: text('photos:selection.feather', 'Feather'), size: 8 }
const refine: Reshaping = { by: 'soften', label: text('photos:selection.refine', 'Refine edge'), size: 2 }

/** Asks for a size, and changes the selection by it. */
function SizeForm({ label, by, size: first, onDone }: Reshaping & { onDone: () => void }) {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const [size, setSize] = useState<number | null>(first)
  const words = t(label.key, label.english)
  return (
    <form
      className="flex w-56 items-end gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        if (!size) return
        onDone()
        void select(editor, { by, size })
      }}
    >
      <span className="min-w-0 flex-1">
        <NumberField label={words} unit="px" min={1} max={1000} decimals={0} value={size} onChange={setSize} />
      </span>
      <Button variant="primary" type="submit">
        {t('apply', 'Apply')}
      </Button>
    </form>
  )
}

type ActProps = { icon: LucideIcon; label: string; hasWords: boolean; onClick?: () => void; isOn?: boolean }

/** With words where there is room for them. */
export const Act = ({ icon, label, hasWords, onClick, isOn, ...more }: ActProps) =>
  hasWords ? (
    <Button size="sm" variant="ghost" icon={icon} onClick={onClick} aria-pressed={isOn} {...more}>
      {label}
    </Button>
  ) : (
    <IconButton icon={icon} label={label} tooltipSide="top" onClick={onClick} aria-pressed={isOn} {...more} />
  )

/** What can be done with a selection besides what stands on the bar. */
export function selectionEntries(
  editor: PhotoEditor,
  t: ReturnType<typeof useTranslation>['t'],
  ask: (one: Reshaping) => void,
) {
  return [
    { label: t('photos:selection.all', 'Select all'), onSelect: () => void select(editor, { by: 'all' }) },
    {
      label: t('photos:selection.inverse', 'Inverse'),
      shortcut: '⌘⇧I',
      onSelect: () => void select(editor, { by: 'inverse' }),
    },
    { label: t('photos:tool.subject', 'Select subject'), onSelect: () => void selectSubject(editor) },
    { label: t('photos:selection.layer', 'Pixels of the layer'), onSelect: () => void selectLayerPixels(editor) },
    'line' as const,
    ...reshapings.map((one) => ({ label: t(one.label.key, one.label.english), onSelect: () => ask(one) })),
    'line' as const,
    { label: t('photos:selection.heal', 'Heal'), onSelect: () => void healSelected(editor) },
    { label: t('photos:delete', 'Delete'), danger: true, onSelect: () => void clearSelected(editor) },
  ]
}

/** What can be done with what is selected. */
export function SelectionBar() {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { toolOptions } = editor
  const options = useObservable(toolOptions)
  const hasWords = useMatchMedia('(min-width: 90rem)')
  const [asked, setAsked] = useState<Reshaping>()
  const setMode = (mode: 'add' | 'subtract') =>
    toolOptions.set({ ...options, selectionMode: options.selectionMode === mode ? 'new' : mode })
  const sized = (one: Reshaping, icon: LucideIcon) => (
    <Popover
      side="top"
      label={t(one.label.key, one.label.english)}
      trigger={<Act icon={icon} label={t(one.label.key, one.label.english)} hasWords={hasWords} />}
    >
      {(close) => <SizeForm {...one} onDone={close} />}
    </Popover>
  )
  return (
    <>
      <Act
        icon={SquaresUnite}
        label={t('selection.add', 'Add')}
        hasWords={hasWords}
        isOn={options.selectionMode === 'add'}
        onClick={() => setMode('add')}
      />
      <Act
        icon={SquaresSubtract}
        label={t('selection.subtract', 'Subtract')}
        hasWords={hasWords}
        isOn={options.selectionMode === 'subtract'}
        onClick={() => setMode('subtract')}
      />
      {sized(feather, Feather)}
      {sized(refine, CircleDashed)}
      <Act
        icon={Eclipse}
        label={t('tool.mask', 'Mask')}
        hasWords={hasWords}
        onClick={() => void maskBySelection(editor)}
      />
      <Act
        icon={Scissors}
        label={t('selection.cut', 'Cut to new layer')}
        hasWords={hasWords}
        onClick={() => void cutToLayer(editor)}
      />
      <Act icon={X} label={t('selection.deselect', 'Deselect')} hasWords={hasWords} onClick={() => deselect(editor)} />
      <DropdownMenu
        side="top"
        align="end"
        entries={selectionEntries(editor, t, setAsked)}
        trigger={<IconButton icon={Ellipsis} label={t('selection.more', 'More for the selection')} tooltipSide="top" />}
      />
      {asked && (
        <Popover
          key={asked.by}
          isOpen
          onOpenChange={(isOpen) => !isOpen && setAsked(undefined)}
          side="top"
          label={t(asked.label.key, asked.label.english)}
          trigger={<button type="button" aria-hidden tabIndex={-1} className="size-0" />}
        >
          <SizeForm {...asked} onDone={() => setAsked(undefined)} />
        </Popover>
      )}
    </>
  )
}
