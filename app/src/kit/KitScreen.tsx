import { useState, type ComponentType } from 'react'
import { Button } from '~/shared/ui/Button'

const files = import.meta.glob<{ default: ComponentType }>('../../../shared/ui/**/*.examples.tsx', { eager: true })

const brands = { Zorvex: '', Terracotta: '18 78% 40%', Celadon: '172 40% 38%' }

/** Shows what each `<Control>.examples.tsx` of the kit draws. */
export function KitScreen() {
  const [brand, setBrand] = useState('')
  const root = document.documentElement
  const paint = (value: string) => {
    setBrand(value)
    for (const name of ['--primary', '--ring']) root.style.setProperty(name, value || null)
  }
  return (
    <main className="min-h-dvh bg-background p-6">
      <header className="mb-6 flex flex-wrap gap-2">
        <h1 className="heading me-auto text-2xl">Kit</h1>
        <Button onClick={() => root.classList.toggle('dark')}>Theme</Button>
        <Button onClick={() => (root.dir = root.dir === 'rtl' ? 'ltr' : 'rtl')}>Direction</Button>
        {Object.entries(brands).map(([name, value]) => (
          <Button key={name} variant={value === brand ? 'soft' : 'ghost'} onClick={() => paint(value)}>
            {name}
          </Button>
        ))}
      </header>
      <div className="grid items-start gap-4 md:grid-cols-2 xl:grid-cols-3">
        {Object.entries(files).map(([path, { default: Examples }]) => (
          <section key={path} className="rounded-lg border bg-card p-5">
            <h2 className="mb-4 text-xs font-medium text-subtle-foreground">
              {path.split('/').at(-1)?.replace('.examples.tsx', '')}
            </h2>
            <Examples />
          </section>
        ))}
      </div>
    </main>
  )
}
