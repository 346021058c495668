/** How an administrator gets what the service asks for. */
export function ConnectionSteps({ steps }: { steps: { title: string; text: string }[] }) {
  if (steps.length === 0) return null
  return (
    <ol className="mt-3 grid list-decimal gap-2 ps-5 text-sm">
      {steps.map(({ title, text }) => (
        <li key={title}>
          <span className="font-medium">{title}</span>
          <span className="block text-muted-foreground">{text}</span>
        </li>
      ))}
    </ol>
  )
}
