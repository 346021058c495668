import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { type KeyboardEvent, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePreviewGroupIds } from '~/packages/core/people/useUserGroups'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { wordsToFind } from '~/shared/drawing/templates/matching/wordsToFind'
import { useSettled } from '~/shared/ui/useSettled'
import { suggestedTemplatesQuery } from './homeData'
import { TemplateSuggestionRow } from './TemplateSuggestionRow'

type Props = {
  wish: string
  /** The name under which people know a category. */
  nameOf: (category: string) => string | undefined
  onOpen: (id: string) => void
}

/** Templates that hold what somebody is typing. */
export function TemplateSuggestions({ wish, nameOf, onOpen }: Props) {
  const { t } = useTranslation('studio')
  const list = useRef<HTMLUListElement>(null)
  const settled = useSettled(wish)
  const query = suggestedTemplatesQuery(useWorkspaceId(), wordsToFind(settled), usePreviewGroupIds())
  const { data = [] } = useQuery({ ...query, placeholderData: keepPreviousData })
  if (data.length === 0) return null
  const walk = (event: KeyboardEvent) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (!step) return
    event.preventDefault()
    const rows = [...(list.current?.querySelectorAll('button') ?? [])]
    const at = rows.findIndex((row) => row === document.activeElement) + step
    // From the first one back to the field.
    if (at < 0) list.current?.closest('search')?.querySelector('input')?.focus()
    else rows[at]?.focus()
  }
  return (
    // The rows are buttons; the keys lead from one to the next.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
    <ul
      ref={list}
      aria-label={t('templates.suggestions', 'Suggestions')}
      onKeyDown={walk}
      className="absolute inset-x-0 top-full z-popover mt-1 rounded-lg bg-popover p-1 shadow-md"
    >
      {data.map((template) => (
        <li key={template.id}>
          <TemplateSuggestionRow
            name={template.name}
            collection={nameOf(template.category) ?? nameOf(template.rootCategory)}
            onClick={() => onOpen(template.id)}
          />
        </li>
      ))}
    </ul>
  )
}
