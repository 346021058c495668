/*
 * Shows one typeface in the side panel: a sample of each form, its tags, its uses, and the actions
 * for changing it. It works from a name alone, and the row of the workspace adds tags, files and
 * the menu where there is one. The forms are worked out first, their weights are then loaded, and
 * the samples take on the typeface once it is there. Uploading and replacing are handed to the
 * parent, while tags and deletion are saved from here.
 */
import { Replace, Trash2, Upload } from 'lucide-react'
import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { UsedIn } from '~/modules/brand/hub/uses/UsedIn'
import { useUseWarning } from '~/shared/brand/uses/useUseText'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { weightsOf } from '~/shared/fonts/fontWeights'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { TagInput } from '~/shared/ui/TagInput'
import { googleFonts, type FontFamily } from './fontFamilies'
import { FontInKit } from './FontInKit'
import { useFontChanges } from './useFontChanges'

type Props = {
  name: string
  /** Its row, where it is of the workspace's own and not only named by a kit. */
  family?: FontFamily
  canEdit: boolean
  onUpload: () => void
  onReplace: () => void
  onGone: () => void
}

type Form = { weight: number; style: string }

/**
 * Tries three sources in turn: the stored variants, the weights known for the name, and at last a
 * plain 400. The result is therefore not empty, which the loading below relies on. A variant
 * without weight or style counts as 400 and normal.
 */
function formsOf(name: string, family: FontFamily | undefined): Form[] {
  const own =
    family?.font_variants.map(({ weight, style }) => ({ weight: weight ?? 400, style: style ?? 'normal' })) ?? []
  const forms = own.length > 0 ? own : weightsOf(name).map((weight) => ({ weight, style: 'normal' }))
  return forms.length > 0 ? forms : [{ weight: 400, style: 'normal' }]
}

/** A typeface with all its forms, and where it is used. */
export function FontDetails({ name, family, canEdit, onUpload, onReplace, onGone }: Props) {
  const { t } = useTranslation('brand')
  const { change, remove } = useFontChanges()
  const warnOfUses = useUseWarning()
  const forms = formsOf(name, family)
  // Forms of 400, 400 italic and 700 give "400,700". A string is compared by its content, so the
  // effect does not run again on each render, as it would with a new array.
  const wanted = [...new Set(forms.map(({ weight }) => weight))].join()
  // The void keeps the promise from being returned, since React would take what an effect returns
  // for its cleanup.
  useEffect(() => void ensureFontLoaded(name, [], wanted.split(',').map(Number)), [name, wanted])
  // A web font is told by a tag in its row. That tag is held back from the tag input and put in
  // front again on each change, or else an edit of the tags would turn the family into an uploaded
  // one.
  const isWebFont = family?.tags.includes(googleFonts)
  const tags = family?.tags.filter((tag) => tag !== googleFonts) ?? []
  const askToDelete = async () => {
    if (!family) return
    const text = t('fonts.deleteText', 'Editors no longer offer it. Designs that show it keep it.')
    const question = {
      title: t('details.deleteTitle', 'Delete “{{name}}”?', { name }),
      text: `${await warnOfUses({ fonts: [name] })} ${text}`.trim(),
      action: t('common:delete', 'Delete'),
      danger: true,
    }
    // The panel is closed only once the deletion has succeeded; after a failure it stays open.
    if (await askToConfirm(question)) remove.mutate(family.id, { onSuccess: onGone })
  }
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-5 px-4 py-4">
      {canEdit && (
        <div className="flex gap-2">
          <FontInKit family={name} />
          {family && (
            <MoreMenu
              entries={[
                !isWebFont && { label: t('fonts.addFiles', 'Add files'), icon: Upload, onSelect: onUpload },
                { label: t('fonts.replaceWith', 'Replace with a web font…'), icon: Replace, onSelect: onReplace },
                'line',
                { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void askToDelete() },
              ]}
            />
          )}
        </div>
      )}
      <ul className="grid grid-cols-[minmax(0,1fr)] gap-3">
        {forms.map(({ weight, style }) => (
          <li key={`${weight} ${style}`}>
            <p
              dir="auto"
              style={{ fontFamily: `"${name.replace(/"/g, '')}"`, fontWeight: weight, fontStyle: style }}
              className="truncate text-xl"
            >
              {t('kit.pangram', 'The quick brown fox jumps over the lazy dog')}
            </p>
            <p className="text-xs text-muted-foreground">
              {style === 'italic' ? t('fonts.italic', '{{weight}} italic', { weight }) : weight}
            </p>
          </li>
        ))}
      </ul>
      {family && canEdit && (
        <TagInput
          label={t('details.tags', 'Tags')}
          value={tags}
          onChange={(next) => change.mutate({ id: family.id, tags: isWebFont ? [googleFonts, ...next] : next })}
        />
      )}
      <UsedIn worn={{ fonts: [name] }} />
    </div>
  )
}
