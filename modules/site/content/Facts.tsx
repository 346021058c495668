/** Things to know, each a name and a sentence. */
export const Facts = ({ of }: { of: [name: string, text: string][] }) => (
  <dl className="grid gap-x-16 gap-y-10 md:grid-cols-2">
    {of.map(([name, text]) => (
      <div key={name}>
        <dt className="site-name">{name}</dt>
        <dd className="site-text mt-1 text-muted-foreground">{text}</dd>
      </div>
    ))}
  </dl>
)
