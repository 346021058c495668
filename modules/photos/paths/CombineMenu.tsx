import { siblingsOf } from '~/modules/photos/model/layerTree'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { useChosenLayers, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { Act } from '~/modules/photos/selections/SelectionBar'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { combineEntries } from '~/shared/drawing/panels/combineEntries'
import { UniteIcon } from '~/shared/drawing/panels/editorIcons'
import type { BooleanOperation } from '~/shared/drawing/vectors/paths/combinePaths'
import { useObservable } from '~/shared/editor/observable'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { showToast } from '~/shared/ui/showToast'
import { canCombine, combineLayers } from './combineLayers'

/** The chosen shapes; a single one goes together with the next shape beneath it. */
function partners(layers: PhotoLayer[], chosen: PhotoLayer[]): PhotoLayer[] {
  const shapes = chosen.filter(canCombine)
  const [only] = shapes
  if (!only || shapes.length < chosen.length) return []
  if (shapes.length > 1) return shapes
  const beside = siblingsOf(layers, only.id)
  const below = beside.slice(beside.indexOf(only) + 1).find((layer) => layer.visible && canCombine(layer))
  return below ? [only, below] : []
}

/** The ways to make one path of several shapes; nothing where there are none. */
export function useCombineEntries() {
  const { t } = useTranslation('photos')
  const { photo, run } = usePhotoEditor()
  const members = partners(useObservable(photo.content).layers, useChosenLayers())
  const combine = (operation: BooleanOperation) => {
    const change = combineLayers(photo.content.get(), new Set(members.map(({ id }) => id)), operation)
    if (change) run(change)
    else showToast({ kind: 'info', title: t('combine.empty', 'Nothing would be left of these shapes') })
  }
  if (members.length < 2) return []
  return combineEntries.map(({ operation, icon, label }) => ({
    label: t(label.key, label.english),
    icon,
    onSelect: () => combine(operation),
  }))
}

export function CombineMenu({ hasWords }: { hasWords: boolean }) {
  const { t } = useTranslation('photos')
  const { photo } = usePhotoEditor()
  const isOne = useObservable(photo.chosen).size === 1
  const entries = useCombineEntries()
  if (entries.length === 0) return null
  const label = isOne ? t('combine.below', 'Combine with shape below') : t('combine.title', 'Combine')
  return (
    <DropdownMenu
      side="top"
      align="center"
      entries={entries}
      trigger={<Act icon={UniteIcon} label={label} hasWords={hasWords && !isOne} />}
    />
  )
}
