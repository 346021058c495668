import type { ReactNode } from 'react'
import { useInkPage } from '~/modules/meetings/services/useInkPage'

export function Frame({ children }: { children: ReactNode }) {
  useInkPage()
  return <main className="on-ink flex h-dvh items-center justify-center overflow-y-auto">{children}</main>
}
