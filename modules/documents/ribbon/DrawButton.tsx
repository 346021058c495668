import { PencilLine } from 'lucide-react'
import { Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { RibbonButton } from './RibbonButton'

export const DrawingDialog = lazyPart(() => import('./DrawingDialog').then((file) => file.DrawingDialog))

/** Begins a sketch, or opens the chosen one again. */
export function DrawButton({ label }: { label: string }) {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <RibbonButton icon={PencilLine} label={label} onClick={() => setOpen(true)} />
      <Suspense>{isOpen && <DrawingDialog onClose={() => setOpen(false)} />}</Suspense>
    </>
  )
}
