import { X } from 'lucide-react'
import { type RefObject, Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SectionErrorBoundary } from '~/shared/errors/SectionErrorBoundary'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Skeleton } from '~/shared/ui/Skeleton'
import type { EditorPanel } from './editorPanel'
import { SidebarPinButton } from './SidebarPinButton'

/** What a panel shows. When it fails, the page stays in use. */
export function PanelContent({ title, panel: { Content } }: { title: string; panel: EditorPanel }) {
  const { t } = useTranslation('common')
  return (
    <SectionErrorBoundary key={title} section={title} title={t('leftPanel.panelError', 'This panel ran into an issue')}>
      <Suspense fallback={<Skeleton rows={5} size="panel" />}>
        <Content />
      </Suspense>
    </SectionErrorBoundary>
  )
}

type Props = {
  title: string
  panel: EditorPanel
  side: RefObject<HTMLElement | null>
  /** Beside the stage, else over it. */
  isPinned: boolean
  onPin: () => void
  onClose: () => void
}

/** The open panel on larger screens. */
export function SidePanel({ title, panel, side, isPinned, onPin, onClose }: Props) {
  const { t } = useTranslation('editor')
  return (
    <aside
      ref={side}
      aria-label={title}
      className={classes(
        'flex w-72 shrink-0 flex-col border-e bg-card',
        !isPinned && 'absolute inset-y-0 start-0 z-shell shadow-md',
      )}
    >
      <div className="flex h-12 shrink-0 items-center ps-4 pe-2">
        <h2 className="flex-1 text-sm font-semibold">{title}</h2>
        <SidebarPinButton pinned={isPinned} onClick={onPin} />
        <IconButton size="sm" icon={X} label={t('panels.close', 'Close panel')} onClick={onClose} />
      </div>
      <PanelContent title={title} panel={panel} />
    </aside>
  )
}
