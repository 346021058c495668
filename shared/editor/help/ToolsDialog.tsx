import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Kbd } from '~/shared/ui/Kbd'
import { SearchField } from '~/shared/ui/SearchField'
import type { EditorTool } from './editorHelp'

/** All tools of an editor with their keys, of which a search leaves some. */
export function ToolsDialog({ tools, onClose }: { tools: EditorTool[]; onClose: () => void }) {
  const { t } = useTranslation('editor')
  const [search, setSearch] = useState('')
  const wanted = search.trim().toLowerCase()
  const shown = tools.filter(({ name, words = '' }) => `${name} ${words}`.toLowerCase().includes(wanted))
  return (
    <Dialog title={t('help.tools', 'Tools and keyboard shortcuts')} size="sm" onClose={onClose}>
      <SearchField size="sm" label={t('help.findTool', 'Find a tool')} value={search} onChange={setSearch} />
      <ul className="mt-2 max-h-96 overflow-y-auto text-sm">
        {shown.map(({ name, shortcut, open }) => {
          const entry = (
            <>
              <span className="min-w-0 flex-1 truncate">{name}</span>
              {shortcut && <Kbd keys={shortcut} />}
            </>
          )
          return (
            <li key={name}>
              {open ? (
                <button
                  type="button"
                  onClick={() => {
                    onClose()
                    open()
                  }}
                  className="ring-inset-focus -mx-2 flex h-8 pointer-coarse:h-11 w-[calc(100%+1rem)] items-center gap-2 rounded-md px-2 text-start hover:bg-hover"
                >
                  {entry}
                </button>
              ) : (
                <span className="flex h-8 items-center gap-2">{entry}</span>
              )}
            </li>
          )
        })}
        {shown.length === 0 && (
          <li className="py-4 text-center text-muted-foreground">{t('help.noTool', 'No tool has this name')}</li>
        )}
      </ul>
    </Dialog>
  )
}
