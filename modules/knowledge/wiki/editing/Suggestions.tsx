import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { inviteGroupsQuery } from '~/packages/core/people/groupsData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import type { Option } from '~/shared/ui/options'
import { searchOptions } from '~/shared/ui/optionSearch'
import { CaretSuggestions } from '~/shared/writing/suggestions/CaretSuggestions'
import { ownIcon } from '~/modules/knowledge/wiki/pages'
import { pagesQuery } from '~/modules/knowledge/wiki/pagesData'
import { type BlockType, textOf } from '~/modules/knowledge/wiki/page/blocks'
import {
  formatted,
  joinTexts,
  type MarkKind,
  replaceText,
  sliceText,
} from '~/modules/knowledge/wiki/text/formattedText'
import { blockChoices } from './blockChoices'
import { chooseBlock } from './chooseBlock'
import { MentionIcon } from './MentionIcon'
import { type PageEditor, writingPlace } from './pageEditor'

const most = 6

/** What is offered while one writes: blocks after "/", and pages, people and groups after "@". */
export function Suggestions({ editor, field, pageId }: { editor: PageEditor; field: HTMLElement; pageId: string }) {
  const { t } = useTranslation('kb')
  const workspaceId = useWorkspaceId()
  const { data: pages = [] } = useQuery(pagesQuery(workspaceId))
  const people = useWorkspacePeople()
  const { data: groups = [] } = useQuery({ ...inviteGroupsQuery(workspaceId), enabled: workspaceId !== '' })
  // The sign that brought this here was typed before anybody listened.
  useEffect(() => void document.dispatchEvent(new Event('selectionchange')), [])

  const find = (options: Option[], query: string, group: string) =>
    searchOptions(options, query)
      .slice(0, most)
      .map((option) => ({ ...option, group }))
  const mentions = (query: string): Option[] => [
    ...find(
      pages
        .filter(({ id }) => id !== pageId)
        .map((page) => ({
          value: `page ${page.id}`,
          label: page.title || t('wiki.untitled', 'Untitled'),
          mark: <MentionIcon type="page" icon={ownIcon(page)} />,
        })),
      query,
      t('wiki.pages', 'Pages'),
    ),
    ...find(
      people.map(({ id, name, url, keywords }) => ({ value: `person ${id}`, label: name, keywords, face: { url } })),
      query,
      t('wiki.people', 'People'),
    ),
    ...find(
      groups.map(({ id, name }) => ({ value: `group ${id}`, label: name, mark: <MentionIcon type="team" /> })),
      query,
      t('wiki.groups', 'Groups'),
    ),
  ]

  const choose = (option: Option, sign: string, length: number) => {
    const place = writingPlace()
    const block = place && editor.page.block(place.id)
    if (!place || !block) return
    const { id, from: caret } = place
    const { marks: _, ...others } = block.content
    const from = caret - length
    if (sign === '/') {
      const left = replaceText(textOf(block), from, caret, '')
      editor.page.saveBlockContent(id, { ...others, ...left }, 'Writing', { id, from })
      chooseBlock(editor, [id], option.value as BlockType)
      return
    }
    const [kind, link] = option.value.split(' ')
    const name = formatted(option.label, [{ from: 0, to: option.label.length, kind: kind as MarkKind, link }])
    const text = textOf(block)
    const next = joinTexts(sliceText(text, 0, from), name, { text: ' ' }, sliceText(text, caret))
    editor.page.saveBlockContent(id, { ...others, ...next }, 'Mention', { id, from: from + option.label.length + 1 })
  }
  return (
    <CaretSuggestions
      field={field}
      sources={[
        { sign: '/', label: t('wiki.blocks', 'Blocks'), options: blockChoices(t) },
        { sign: '@', label: t('wiki.mention', 'Mention'), options: mentions },
      ]}
      onChoose={choose}
    />
  )
}
