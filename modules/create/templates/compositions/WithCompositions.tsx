import { type ReactNode, Suspense } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import type { ComposedWish } from './composeByRule'

const FoundCompositions = lazyPart(() => import('./FoundCompositions').then((file) => file.FoundCompositions))

type Props = { wish: ComposedWish | undefined; opened: string; onOpen: (id: string) => void; children: ReactNode }

/** A list of templates, below the designs that were made for the same wish: both then scroll as one. */
export function WithCompositions({ wish, opened, onOpen, children }: Props) {
  if (!wish) return children
  return (
    <div className="scroll-region">
      <Suspense>
        <FoundCompositions wish={wish} opened={opened} onOpen={onOpen} />
      </Suspense>
      {children}
    </div>
  )
}
