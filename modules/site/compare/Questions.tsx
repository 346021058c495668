export const Questions = ({ of }: { of: { q: string; a: string }[] }) => (
  <dl className="grid gap-8 lg:grid-cols-2 lg:gap-x-16">
    {of.map(({ q, a }) => (
      <div key={q}>
        <dt className="site-name">{q}</dt>
        <dd className="site-text mt-2 text-muted-foreground">{a}</dd>
      </div>
    ))}
  </dl>
)
