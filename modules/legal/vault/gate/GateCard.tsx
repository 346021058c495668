import type { LucideIcon } from 'lucide-react'
import type { ReactNode, SubmitEvent } from 'react'

type Props = { icon: LucideIcon; title: string; text: string; onSubmit: () => void; children: ReactNode }

/** One form that stands between a person and their passwords. */
export function GateCard({ icon: Icon, title, text, onSubmit, children }: Props) {
  const submit = (event: SubmitEvent) => {
    event.preventDefault()
    onSubmit()
  }
  return (
    <form noValidate onSubmit={submit} className="mx-auto grid w-full max-w-md gap-4 rounded-lg border bg-card p-6">
      <span className="flex size-11 items-center justify-center rounded-lg bg-muted text-muted-foreground">
        <Icon size={20} aria-hidden />
      </span>
      <div>
        <h2 className="heading text-lg">{title}</h2>
        <p className="mt-1 text-sm text-muted-foreground">{text}</p>
      </div>
      {children}
    </form>
  )
}
