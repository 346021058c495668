/*
 * Draws the top bar and the main area of the editor without needing a design. With no children it
 * marks itself busy and shows pulsing placeholders for the name and the page; with children it
 * shows those in the middle instead. The link back to the projects is there in both cases, so a
 * person can leave while loading or after a failure.
 */
import { ArrowLeft } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

/** The editor's frame while there is no design in it: it is on its way, or this says what is the matter. */
export function OpeningEditor({ children }: { children?: ReactNode }) {
  const { t } = useTranslation('editor')
  return (
    <div className="flex h-dvh flex-col bg-frame" aria-busy={!children}>
      <header className="on-ink flex h-topbar shrink-0 items-center gap-3">
        <Link
          to="/create/projects"
          aria-label={t('topBar.back', 'Back to projects')}
          className="flex w-rail shrink-0 justify-center text-muted-foreground hover:text-foreground"
        >
          <ArrowLeft size={18} className="rtl:-scale-x-100" aria-hidden />
        </Link>
        {!children && <span className="h-2.5 w-32 animate-skeleton rounded-full bg-hover" />}
      </header>
      <main className="flex min-h-0 flex-1 items-center justify-center overflow-y-auto rounded-t-lg bg-background md:ms-14 md:rounded-se-none">
        {children ?? (
          <div className="flex size-full items-center justify-center bg-stage">
            <div className="aspect-4/5 h-3/4 animate-skeleton bg-card shadow-md" />
          </div>
        )}
      </main>
    </div>
  )
}
