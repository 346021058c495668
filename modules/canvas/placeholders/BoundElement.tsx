import { comma } from '~/packages/core/languages/comma'
import { Copy, Ellipsis, Lock, Unlink } from 'lucide-react'
import { useCanvasEditor, useEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { useGoTo } from '~/modules/canvas/editor/useGoTo'
import type { PlaceholderElementEntry } from '~/modules/create/services/placeholders/placeholderBindings'
import { replaceInText } from '~/shared/editor/placeholders/fillElement'
import { writeTag, writtenTags } from '~/shared/editor/placeholders/writtenTags'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Tooltip } from '~/shared/ui/Tooltip'
import { AiContentPopover } from './AiContentPopover'

type Props = { entry: PlaceholderElementEntry; nameOf: (tag: string) => string; onCopy: (tag: string) => void }

/** An element that is filled later, with what it holds now. */
export function BoundElement({ entry, nameOf, onCopy }: Props) {
  const { t } = useTranslation('editor')
  const { design, guardedUpdateElement } = useCanvasEditor()
  const { selectedIds } = useEditorState()
  const goTo = useGoTo()
  const { elementId, contentPreview, restricted, restrictionReason, pageIndex, mergeExclude, wholeTag } = entry
  const tags = [...(wholeTag === undefined ? [] : [wholeTag]), ...entry.explicitTags.map(({ tag }) => tag)]
  const name = tags.map(nameOf).join(comma())
  const pageId = design.store.pages.get()[pageIndex]?.id ?? ''
  const unlink = () => {
    const element = design.store.find(elementId)
    const plain =
      element && replaceInText(element, (said) => writtenTags(said).map((one) => ({ ...one, by: nameOf(one.tag) })))
    guardedUpdateElement(elementId, { ...plain, mergeTag: undefined, mergeField: undefined })
  }
  return (
    <div
      className={classes(
        'group/row flex min-h-11 items-center gap-0.5 rounded-sm ps-2 hover:bg-hover',
        selectedIds.includes(elementId) && 'bg-primary-soft',
      )}
    >
      <button
        type="button"
        onClick={() => goTo({ pageId, elementId })}
        className="ring-inset-focus min-w-0 flex-1 rounded-sm py-1 text-start text-sm"
      >
        <span className="block truncate">{name}</span>
        <span className="block truncate text-xs text-muted-foreground">
          {mergeExclude ? t('placeholdersPanel.excluded', 'The same in all versions') : contentPreview}
        </span>
      </button>
      {restricted ? (
        <Tooltip text={restrictionReason ?? ''}>
          <button type="button" aria-label={restrictionReason} className="touch-target relative rounded-sm p-1.5">
            <Lock size={14} className="text-muted-foreground" aria-hidden />
          </button>
        </Tooltip>
      ) : (
        <AiContentPopover entry={entry} name={name} />
      )}
      <DropdownMenu
        align="end"
        trigger={
          <IconButton size="sm" icon={Ellipsis} label={t('placeholdersPanel.more', 'More for {{name}}', { name })} />
        }
        entries={[
          ...tags.map((tag) => ({
            label: t('placeholdersPanel.copyTag', 'Copy {{token}}', { token: writeTag(tag) }),
            icon: Copy,
            onSelect: () => onCopy(tag),
          })),
          !restricted && {
            label: t('placeholdersPanel.exclude', 'Keep the same in all versions'),
            checked: mergeExclude,
            onSelect: () => void guardedUpdateElement(elementId, { mergeExclude: !mergeExclude || undefined }),
          },
          !restricted && { label: t('placeholdersPanel.unlink', 'Unlink'), icon: Unlink, onSelect: unlink },
        ]}
      />
    </div>
  )
}
