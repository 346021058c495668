/*
 * Lists the refused files held by the shared upload store until the person dismisses them. It
 * takes no props, so uploads started elsewhere, such as by a drop on the folder tree, can show up
 * here if they go through that store.
 */
import { TriangleAlert, X } from 'lucide-react'
import { useSyncExternalStore } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { sourceUploads } from './uploads'

/** Files that were not taken, each with its reason. The others go on. */
export function RefusedFiles() {
  const { t } = useTranslation('kb')
  // React compares snapshots by identity, so current has to return the same object until something
  // changes; a new one on each call would render endlessly. The store's functions are passed
  // without their object and must not rely on this.
  const { refused } = useSyncExternalStore(sourceUploads.subscribe, sourceUploads.current)
  if (refused.length === 0) return null
  return (
    <div
      role="alert"
      className="flex shrink-0 items-start gap-3 border-t bg-amber-soft px-4 py-2 text-sm text-amber-text md:px-6"
    >
      <TriangleAlert size={16} className="mt-0.5 shrink-0" aria-hidden />
      <ul className="max-h-28 min-w-0 flex-1 overflow-y-auto">
        {refused.map(({ name, reason }) => (
          <li key={name}>
            <span className="font-medium">{name}</span> {reason}
          </li>
        ))}
      </ul>
      <IconButton size="xs" icon={X} label={t('common:close', 'Close')} onClick={sourceUploads.forgetRefused} />
    </div>
  )
}
