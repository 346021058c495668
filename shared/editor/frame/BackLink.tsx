import { ArrowLeft, LoaderCircle } from 'lucide-react'
import { type MouseEvent, Suspense, useState } from 'react'
import { Link } from 'react-router'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { savedStateOf } from '~/shared/editor/saving/persistence'
import { returning } from '~/shared/records/useScrollMemory'
import type { Saving } from './SavedState'
import { useLeave } from './useLeave'

const NotSaved = lazyPart(() => import('./NotSaved').then((file) => file.NotSaved))

type Props = {
  /** A page of ours, or the whole address of another place of the platform. */
  href: string
  label?: string
  /** What has to be saved before anybody leaves. */
  saving?: Saving
  className?: string
}

/** After so long people may go on without the answer of a slow line. */
const patience = 8000

export const leadsToProjects = (href: string): boolean => href.startsWith('/create/projects')

/** The way out of an editor: saves first, and asks where that fails. */
export function BackLink({ href, label, saving, className = 'w-rail' }: Props) {
  const { t } = useTranslation('editor')
  const leaveFor = useLeave()
  const [isLeaving, setLeaving] = useState(false)
  const [problem, setProblem] = useState<'slow' | 'failed'>()

  const leave = () => leaveFor(href)
  const saveAndLeave = async ({ persistence, saveDocument }: Saving) => {
    setLeaving(true)
    const slow = new Promise<'slow'>((resolve) => setTimeout(resolve, patience, 'slow'))
    const result = await Promise.race([saveDocument('autosave'), slow])
    setLeaving(false)
    if (result === 'slow') return setProblem('slow')
    return result === false && savedStateOf(persistence.state.get()) !== 'saved' ? setProblem('failed') : leave()
  }
  const press = (event: MouseEvent) => {
    // Another tab leaves this one as it is.
    if (!saving || event.metaKey || event.ctrlKey || event.shiftKey) return
    event.preventDefault()
    if (!isLeaving) void saveAndLeave(saving)
  }
  const words = leadsToProjects(href) ? t('topBar.back', 'Back to projects') : t('topBar.goBack', 'Go back')
  const Icon = isLeaving ? LoaderCircle : ArrowLeft
  return (
    <>
      <Link
        to={href}
        state={returning}
        aria-label={label ?? words}
        aria-busy={isLeaving}
        onClick={press}
        className={`touch-target relative flex shrink-0 justify-center text-muted-foreground hover:text-foreground ${className}`}
      >
        <Icon size={18} className={isLeaving ? 'animate-spin' : 'rtl:-scale-x-100'} aria-hidden />
      </Link>
      <Suspense>
        {problem && saving && (
          <NotSaved isSlow={problem === 'slow'} saving={saving} onLeave={leave} onStay={() => setProblem(undefined)} />
        )}
      </Suspense>
    </>
  )
}
