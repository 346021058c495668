import { LoaderCircle } from 'lucide-react'
import type { ReactNode } from 'react'
import { useOneAct } from '~/shared/ui/useOneAct'
import { mainButton, quietButton } from './GuestFoot'

type Props = { isQuiet?: boolean; loading?: boolean; type?: 'submit'; onClick?: () => unknown; children: ReactNode }

/** A button for thumbs, which does its work once however often it is tapped. */
export function WideAct({ isQuiet, loading = false, type, onClick, children }: Props) {
  const { isBusy, press } = useOneAct(loading, onClick)
  return (
    <button
      type={type ?? 'button'}
      onClick={press}
      disabled={isBusy}
      aria-busy={isBusy || undefined}
      className={isQuiet ? quietButton : mainButton}
    >
      {isBusy && <LoaderCircle size={18} className="animate-spin" aria-hidden />}
      {children}
    </button>
  )
}
