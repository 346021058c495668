import { useState, type ComponentType } from 'react'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { PhoneTrial } from './phone/PhoneTrial'

const files = import.meta.glob<{ default: ComponentType }>('../../../shared/**/*.examples.tsx', { eager: true })

const examples = [
  ...Object.entries(files).map(([path, { default: Examples }]) => ({
    name: path.split('/').at(-1)!.replace('.examples.tsx', ''),
    Examples,
  })),
  { name: 'PhoneApp', Examples: PhoneTrial },
].sort((a, b) => a.name.localeCompare(b.name))

const brands = [
  { value: '', label: 'Zorvex' },
  { value: '18 78% 40%', label: 'Terracotta' },
  { value: '172 40% 38%', label: 'Celadon' },
  { value: '42 92% 54%', label: 'Ochre' },
]
const widths = [
  { value: 'full', label: 'Window' },
  { value: 'phone', label: '390 px' },
]

const root = document.documentElement

function paint(brand: string) {
  for (const name of ['--primary', '--ring']) root.style.setProperty(name, brand || null)
  root.style.setProperty('--primary-foreground', brand === '42 92% 54%' ? '222 40% 12%' : null)
}

/** Shows what each `<Control>.examples.tsx` of the kit draws. */
export function KitScreen() {
  const [brand, setBrand] = useState('')
  const [isDark, setDark] = useState(root.classList.contains('dark'))
  const [isMirrored, setMirrored] = useState(root.dir === 'rtl')
  const isFramed = window.self !== window.top
  const [width, setWidth] = useState('full')

  return (
    <main className="min-h-dvh bg-background">
      <header className="sticky top-0 z-sticky flex flex-wrap items-center gap-x-4 gap-y-2 border-b bg-background px-4 py-2 md:px-6">
        <h1 className="heading me-auto text-xl">Kit</h1>
        <Select
          label="Go to"
          hideLabel
          placeholder="Go to"
          options={examples.map(({ name }) => ({ value: name, label: name }))}
          value={undefined}
          onChange={(name) => document.getElementById(name)?.scrollIntoView()}
        />
        <Select
          label="Brand"
          hideLabel
          options={brands}
          value={brand}
          onChange={(value) => {
            setBrand(value)
            paint(value)
          }}
        />
        <Switch
          label="Dark"
          value={isDark}
          onChange={(isOn) => {
            setDark(isOn)
            root.classList.toggle('dark', isOn)
          }}
        />
        <Switch
          label="Right to left"
          value={isMirrored}
          onChange={(isOn) => {
            setMirrored(isOn)
            root.dir = isOn ? 'rtl' : 'ltr'
          }}
        />
        {!isFramed && (
          <SegmentedRadioGroup label="Width" hideLabel options={widths} value={width} onChange={setWidth} />
        )}
      </header>
      {width === 'phone' ? (
        <iframe
          src="/kit"
          title="Kit at 390 px"
          className="mx-auto my-6 h-[844px] w-[390px] rounded-xl border shadow-md"
        />
      ) : (
        <div className="gap-4 p-4 md:columns-2 md:p-6 xl:columns-3">
          {examples.map(({ name, Examples }) => (
            <section
              key={name}
              id={name}
              className="mb-4 scroll-mt-16 break-inside-avoid rounded-lg border bg-card p-5"
            >
              <h2 className="mb-4 text-xs font-medium text-subtle-foreground">{name}</h2>
              <Examples />
            </section>
          ))}
        </div>
      )}
    </main>
  )
}
