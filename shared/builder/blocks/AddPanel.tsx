import { Sparkles } from 'lucide-react'
import { Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { SearchField } from '~/shared/ui/SearchField'
import { BlockPicture } from './BlockPicture'
import type { PageBlock } from './blocks'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { SavedBlocks } from './SavedBlocks'

const GenerateDialog = lazyPart(() =>
  import('~/shared/builder/writing/GenerateDialog').then((file) => file.GenerateDialog),
)

/** What can be put on a page: by a click where one is, or by dragging. */
export function AddPanel() {
  const { t } = useTranslation('builder')
  const { groups, blocks, add, pages } = usePageEditor()
  const builder = useObservable(pages.builder)
  const [group, setGroup] = useState(groups[0]?.id ?? '')
  const [search, setSearch] = useState('')
  const [isGenerating, setGenerating] = useState(false)
  const words = search.trim().toLowerCase()
  const nameOf = ({ name }: PageBlock) => t(name.key, name.english)
  const shown = blocks.filter((block) => (words ? nameOf(block).toLowerCase().includes(words) : block.group === group))
  return (
    <>
      <div className="grid shrink-0 gap-3 px-4 pb-3">
        <SearchField size="sm" label={t('add.search', 'Search blocks')} value={search} onChange={setSearch} />
        <Button size="sm" icon={Sparkles} disabled={!builder} onClick={() => setGenerating(true)}>
          {t('aiContent.generateWithAI', 'Generate with AI')}
        </Button>
        {!words && (
          <fieldset
            aria-label={t('add.groups', 'Kinds of blocks')}
            className="-me-4 flex min-w-0 gap-1.5 overflow-x-auto pe-4 [scrollbar-width:none]"
          >
            {groups.map(({ id, name }) => (
              <button
                key={id}
                type="button"
                aria-pressed={id === group}
                onClick={(event) => {
                  setGroup(id)
                  event.currentTarget.scrollIntoView({ block: 'nearest', inline: 'center', behavior: 'smooth' })
                }}
                className="h-7 shrink-0 rounded-full bg-muted px-3 text-xs font-medium hover:bg-pressed aria-pressed:bg-foreground aria-pressed:text-background"
              >
                {t(name.key, name.english)}
              </button>
            ))}
          </fieldset>
        )}
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
        {words && shown.length === 0 && <EmptyState size="panel" title={t('add.none', 'No blocks found')} />}
        <ul className="grid grid-cols-2 gap-x-2.5 gap-y-3">
          {shown.map((block) => (
            <li key={block.id}>
              <button
                type="button"
                draggable
                disabled={!builder}
                onClick={() => add(block.markup())}
                onDragStart={({ nativeEvent }) => {
                  const known = builder?.Blocks.get(block.id)
                  if (known) builder?.Blocks.startDrag(known, nativeEvent)
                }}
                onDragEnd={() => builder?.Blocks.endDrag()}
                className="group grid w-full gap-1 text-start text-xs"
              >
                <BlockPicture marks={block.marks} />
                {nameOf(block)}
              </button>
            </li>
          ))}
        </ul>
        <SavedBlocks search={words} />
      </div>
      <Suspense>{isGenerating && <GenerateDialog onClose={() => setGenerating(false)} />}</Suspense>
    </>
  )
}
