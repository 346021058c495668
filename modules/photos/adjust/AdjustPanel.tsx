/*
 * Lists the kinds of adjustments in groups and lets one of them be open at a time. Each kind is
 * looked up either on the chosen picture itself or among the adjustment layers that
 * `adjustmentsOn` finds for it, depending on the switch at the top. A press opens, closes or adds
 * a kind; the rows then toggle what exists and show its details. Which layer is chosen is shared
 * with the rest of the editor, so the panel both follows that choice and changes it.
 */
import { useState } from 'react'
import type { LayerChange } from '~/modules/photos/document/layerCommands'
import { type AdjustmentKind, isAdjustmentKind } from '~/modules/photos/model/adjustments'
import { isLocked } from '~/modules/photos/model/layerTree'
import type { PhotoAdjustment, PhotoLayer } from '~/modules/photos/model/photoLayer'
import { useChosenLayers, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { FoldMark } from '~/shared/ui/FoldMark'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Switch } from '~/shared/ui/Switch'
import { addAdjustment } from './addAdjustment'
import { adjustmentOf, adjustmentsOn, setAdjustment } from './adjustCommands'
import { type AdjustmentEntry, adjustmentGroups } from './adjustmentCatalogue'
import { AdjustmentDetails } from './AdjustmentDetails'

type RowProps = {
  /**
   * Comes from the catalogue and is there whether or not the photo uses this kind.
   */
  entry: AdjustmentEntry
  /** The layer that holds this adjustment already. */
  layer: PhotoLayer | undefined
  /**
   * True only where a layer holds the kind, as there is nothing to unfold otherwise.
   */
  isOpen: boolean
  onPress: () => void
}

/** One kind: what is in use has a switch, and its settings while it is open. */
function AdjustmentRow({ entry: { type, label, icon: Icon }, layer, isOpen, onPress }: RowProps) {
  const { t } = useTranslation('photos')
  const { photo, run } = usePhotoEditor()
  const { layers } = useObservable(photo.content)
  // Missing while the kind is not in use; the row is then only a button that adds it. In a photo
  // that can only be read that button is disabled, but existing settings can still be opened.
  const adjustment = adjustmentOf(layer, type)
  const name = t(label.key, label.english)
  // The lock is looked up in the whole tree by id, and only where a layer exists.
  const isOff = photo.isReadOnly || (layer !== undefined && isLocked(layers, layer.id))
  // Takes the content at the moment of the change and not the one last rendered, so that nothing
  // done in between is lost. Without a layer there is no change.
  const change = (next: (one: PhotoAdjustment) => PhotoAdjustment): LayerChange | null =>
    layer ? setAdjustment(photo.content.get(), layer.id, type, next) : null
  return (
    <div className={classes(adjustment?.enabled === false && 'opacity-50')}>
      <div className="flex h-8 items-center gap-2 pe-4 hover:bg-hover">
        <button
          type="button"
          aria-expanded={isOpen}
          disabled={photo.isReadOnly && !adjustment}
          onClick={onPress}
          className={classes(
            'ring-inset-focus flex h-full min-w-0 flex-1 items-center gap-2.5 ps-4 text-start text-sm disabled:opacity-50',
            adjustment && 'font-medium',
          )}
        >
          <Icon size={16} className="shrink-0 text-muted-foreground" aria-hidden />
          <span className="min-w-0 flex-1 truncate">{name}</span>
          {adjustment && <FoldMark isOpen={isOpen} size={14} />}
        </button>
        {adjustment && (
          <Switch
            label={name}
            hideLabel
            disabled={isOff}
            value={adjustment.enabled}
            onChange={(enabled) => run(change((one) => ({ ...one, enabled })))}
          />
        )}
      </div>
      {isOpen && layer && adjustment && <AdjustmentDetails key={layer.id} kind={type} layer={layer} name={name} />}
    </div>
  )
}

/**
 * Adjustment layers and layers with children cannot carry adjustments of their own.
 */
const canHoldOwn = ({ type, children }: PhotoLayer) => type !== 'adjustment-layer' && !children

/** All kinds of adjustments. A new one lies above the chosen layer, or belongs to the chosen picture alone. */
export function AdjustPanel() {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { photo, run } = editor
  const { layers } = useObservable(photo.content)
  const [chosen] = useChosenLayers()
  // Decided once, when the panel appears: a picture that already has its own adjustments starts
  // with those. Later only the radio group changes it.
  const [isOwn, setOwn] = useState(() => Boolean(chosen && canHoldOwn(chosen) && chosen.adjustments?.length))
  const [opened, setOpened] = useState<AdjustmentKind>()
  // Undefined for anything that cannot hold its own, which also hides the radio group. `isOwn` is
  // kept meanwhile and counts again with the next picture.
  const picture = chosen && canHoldOwn(chosen) ? chosen : undefined
  const isOnPicture = isOwn && picture !== undefined
  // The kind of the chosen layer, if that layer is itself an adjustment of a known kind.
  const ofChosen =
    chosen?.type === 'adjustment-layer' && isAdjustmentKind(chosen.adjustmentType) ? chosen.adjustmentType : undefined
  const [shownId, setShownId] = useState<string>()
  // Choosing the layer of an adjustment opens it here, too.
  if (chosen?.id !== shownId) {
    // State is set during rendering, so React renders again at once. The id has to be remembered
    // here, or the condition would stay true and the rendering would never end.
    setShownId(chosen?.id)
    if (ofChosen) setOpened(ofChosen)
  }
  const all = adjustmentsOn(layers, chosen)
  // Finds the layer whose adjustment a row stands for. With two curves layers in reach the chosen
  // one wins; otherwise it is the first that is found.
  const holderOf = (kind: AdjustmentKind) => {
    if (isOnPicture) return adjustmentOf(picture, kind) ? picture : undefined
    return ofChosen === kind ? chosen : all.find(({ adjustmentType }) => adjustmentType === kind)
  }
  const press = ({ type, label }: AdjustmentEntry) => {
    // Read at the press, so that the change builds on the present content.
    const content = photo.content.get()
    const holder = holderOf(type)
    // Closes only what is really there. If the adjustment was removed while open, `opened` still
    // names it, and the next press adds it anew instead of closing nothing.
    if (opened === type && holder) {
      setOpened(undefined)
      return
    }
    setOpened(type)
    // On a picture the kind is added in place and the choice stays. Otherwise an existing layer
    // becomes the chosen one, and only a kind that nobody holds gets a new layer.
    if (isOnPicture) {
      if (!holder) run(setAdjustment(content, picture.id, type))
    } else if (holder) photo.chosen.set(new Set([holder.id]))
    else void addAdjustment(editor, type, t(label.key, label.english), chosen?.id)
  }
  return (
    <div className="pb-4">
      {picture && (
        <div className="px-4 pt-3">
          <SegmentedRadioGroup
            size="sm"
            label={t('adjust.reach', 'What is adjusted')}
            hideLabel
            value={isOnPicture ? 'own' : 'below'}
            onChange={(next) => setOwn(next === 'own')}
            options={[
              { value: 'below', label: t('adjust.below', 'Everything below') },
              { value: 'own', label: t('adjust.own', 'Only this layer') },
            ]}
          />
        </div>
      )}
      {adjustmentGroups.map(({ label, entries }) => (
        <section key={label.key}>
          <h3 className="px-4 pt-3 pb-1 text-xs text-muted-foreground">{t(label.key, label.english)}</h3>
          {entries.map((entry) => {
            // Looked up anew with each rendering, so a row folds up by itself once its layer is
            // gone.
            const layer = holderOf(entry.type)
            return (
              <AdjustmentRow
                key={entry.type}
                entry={entry}
                layer={layer}
                isOpen={opened === entry.type && layer !== undefined}
                onPress={() => press(entry)}
              />
            )
          })}
        </section>
      ))}
    </div>
  )
}
