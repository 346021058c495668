import { Diamond } from 'lucide-react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useElementChange } from '~/modules/canvas/editor/inspector/useElementChange'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { useObservable } from '~/shared/editor/observable'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { patchOf, type SlotName, slots, tokensOf, valueOf, wears } from './designValues'

type Props = { elements: CanvasElement[]; slot: SlotName }

/** Offers the values of the design where one fits; what takes one follows it. Without any it does not show. */
export function ValueMenu({ elements, slot }: Props) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const tokens = tokensOf(useObservable(design.metadata)).filter(({ type }) => type === slots[slot].type)
  const [first] = tokens
  const [element = { id: '', type: 'rectangle' } satisfies CanvasElement] = elements
  const { canChange, change } = useElementChange(elements, first ? patchOf(element, slot, first) : {})
  if (!first || !canChange) return null
  const followed = tokens.find((token) =>
    elements.every((one) => one.valueIds?.[slot] === token.id && wears(one, slot, valueOf(token))),
  )
  const words = followed
    ? t('values.follows', 'Follows the value “{{name}}”', { name: followed.name })
    : t('values.take', 'Take a value of this design')
  return (
    <DropdownMenu
      align="end"
      trigger={
        <IconButton size="sm" icon={Diamond} iconSize={14} label={words} aria-pressed={followed !== undefined} />
      }
      entries={tokens.map((token) => ({
        label: token.name,
        checked: token === followed,
        onSelect: () => change((one) => patchOf(one, slot, token)),
      }))}
    />
  )
}
