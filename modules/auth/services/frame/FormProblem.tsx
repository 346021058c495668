import { CircleAlert } from 'lucide-react'

/** What went wrong, beside the button that was pressed. */
export function FormProblem({ text }: { text: string | undefined }) {
  return (
    text && (
      <p role="alert" className="flex gap-2 text-sm text-red-text">
        <CircleAlert size={16} className="mt-0.5 shrink-0" aria-hidden />
        {text}
      </p>
    )
  )
}
