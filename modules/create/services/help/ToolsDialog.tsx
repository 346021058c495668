import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Kbd } from '~/shared/ui/Kbd'
import { SearchField } from '~/shared/ui/SearchField'
import type { EditorTool } from './useHelpChat'

/** All tools of an editor with their keys, of which a search leaves some. */
export function ToolsDialog({ tools, onClose }: { tools: EditorTool[]; onClose: () => void }) {
  const { t } = useTranslation('editor')
  const [search, setSearch] = useState('')
  const shown = tools.filter(({ name }) => name.toLowerCase().includes(search.trim().toLowerCase()))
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
