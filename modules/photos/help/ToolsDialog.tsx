/*
 * Lists the tools of the photo editor and some further commands with their keys, narrowed by a
 * search field. The list is built and filtered anew on each render, so typing needs no other state
 * than the search text.
 */
import { useState } from 'react'
import { toolSlots, toolsOf } from '~/modules/photos/tools/toolLayout'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Kbd } from '~/shared/ui/Kbd'
import { SearchField } from '~/shared/ui/SearchField'

/** All tools with their keys, of which a search leaves some. */
export function ToolsDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('photos')
  const [search, setSearch] = useState('')
  // Names are translated before the filter runs, so the search works on the words the user sees.
  const tools = toolSlots.flatMap(toolsOf).map((tool) => ({ ...tool, name: t(tool.label.key, tool.label.english) }))
  // Commands without a tool slot follow after the tools.
  const more = [
    { name: t('groupLayers', 'Group'), shortcut: '⌘G' },
    { name: t('duplicate', 'Duplicate'), shortcut: '⌘D' },
    { name: t('fit', 'Whole photo'), shortcut: '⇧1' },
    { name: t('help.swapColors', 'Swap colors'), shortcut: 'X' },
    { name: t('help.defaultColors', 'Black and white'), shortcut: 'D' },
  ]
  // Case and outer spaces do not matter. An empty search keeps all entries, since every string
  // includes the empty one.
  const shown = [...tools, ...more].filter(({ name }) => name.toLowerCase().includes(search.trim().toLowerCase()))
  return (
    <Dialog title={t('help.tools', 'Tools and keyboard shortcuts')} size="sm" onClose={onClose}>
      <SearchField size="sm" label={t('help.findTool', 'Find a tool')} value={search} onChange={setSearch} />
      <ul className="mt-2 max-h-96 overflow-y-auto text-sm">
        {shown.map(({ name, shortcut }) => (
          <li key={name} className="flex h-7 items-center justify-between">
            {name}
            {shortcut && <Kbd keys={shortcut} />}
          </li>
        ))}
      </ul>
    </Dialog>
  )
}
