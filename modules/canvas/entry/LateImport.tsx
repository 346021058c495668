import { type ComponentProps, Suspense } from 'react'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'

const ImportedProject = lazyWithRetry(() => import('./ImportedProject').then((file) => file.ImportedProject))

/** A design that is made of a file. What reads files stays away from all other openings. */
export const LateImport = (props: ComponentProps<typeof ImportedProject>) => (
  <Suspense fallback={<OpeningEditor />}>
    <ImportedProject {...props} />
  </Suspense>
)
