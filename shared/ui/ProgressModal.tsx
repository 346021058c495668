import { Dialog as Primitive } from 'radix-ui'
import { Progress } from './Progress'

type Props = {
  open: boolean
  /** What is under way: "Exporting film". */
  label: string
  /** From 0 to 1; without it the work has no known length. */
  progress?: number
}

/** Holds the page while long work runs. Only its owner closes it. */
export function ProgressModal({ open, label, progress }: Props) {
  const isMeasured = progress !== undefined && progress > 0 && progress < 1
  return (
    <Primitive.Root open={open}>
      <Primitive.Portal>
        <Primitive.Overlay className="fixed inset-0 z-modal flex animate-fade items-center justify-center bg-scrim p-6">
          <Primitive.Content
            aria-modal
            aria-describedby={undefined}
            className="flex min-w-60 animate-pop flex-col items-center gap-4 rounded-xl bg-popover p-6 text-popover-foreground shadow-lg outline-none"
          >
            <Progress variant="ring" size={32} label={label} value={isMeasured ? progress : undefined} />
            <Primitive.Title className="text-sm font-medium">{label}</Primitive.Title>
            {isMeasured && <p className="tnum -mt-3 text-sm text-muted-foreground">{Math.round(progress * 100)}%</p>}
          </Primitive.Content>
        </Primitive.Overlay>
      </Primitive.Portal>
    </Primitive.Root>
  )
}
