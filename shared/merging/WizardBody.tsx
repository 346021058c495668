import type { ReactNode } from 'react'

type Props = { page: ReactNode; footer?: ReactNode; children: ReactNode }

/** The work at the start side, the page at the end side; on phones the page is a strip above. */
export function WizardBody({ page, footer, children }: Props) {
  return (
    <div className="flex min-h-0 flex-1 flex-col-reverse lg:flex-row">
      <div className="flex min-h-0 flex-1 flex-col lg:w-100 lg:flex-none lg:border-e">
        <div className="grid min-h-0 flex-1 auto-rows-max grid-cols-[minmax(0,1fr)] gap-5 overflow-y-auto px-4 py-5 sm:px-6">
          {children}
        </div>
        {footer && (
          <footer className="flex min-h-16 shrink-0 items-center justify-end gap-2 border-t px-4 sm:px-6">
            {footer}
          </footer>
        )}
      </div>
      <div className="h-47 shrink-0 border-b bg-stage lg:h-auto lg:min-w-0 lg:flex-1 lg:shrink lg:border-0">{page}</div>
    </div>
  )
}
