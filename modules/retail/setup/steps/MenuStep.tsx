import { Camera, Globe } from 'lucide-react'
import { useState } from 'react'
import { importedKey, starterKey, type Selection } from '~/modules/retail/setup/catalog'
import { useMenuImport } from '~/modules/retail/setup/useMenuImport'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { chooseFiles } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { MoneyField } from '~/shared/ui/MoneyField'
import { TextField } from '~/shared/ui/TextField'
import type { StepProps } from './stepProps'

/** What is sold at first: a proposal, the menu of the old website, and photos of a printed one. */
export function MenuStep({ venue, setup }: StepProps) {
  const { t } = useTranslation('ordering')
  const { starter, chosen, choose } = setup
  const [url, setUrl] = useState('')
  const { importMenuFromUrl, scanMenuPhotos } = useMenuImport(setup, venue.currency)
  const submit = async () => {
    if (url.trim() && (await importMenuFromUrl.mutateAsync(url.trim()))) setUrl('')
  }
  return (
    <>
      <p className="mt-2 text-muted-foreground">
        {t(
          'storefront.wizard.menuText',
          'Bring your own menu, or start with ours. What is ticked is added when you continue.',
        )}
      </p>
      <form
        noValidate
        className="mt-6 flex flex-wrap items-end gap-2"
        onSubmit={(event) => {
          event.preventDefault()
          submit().catch(() => undefined)
        }}
      >
        <div className="min-w-60 flex-1">
          <TextField
            type="url"
            label={t('storefront.wizard.import.address', 'Menu on your website')}
            placeholder="https://"
            value={url}
            onChange={setUrl}
          />
        </div>
        <Button type="submit" icon={Globe} loading={importMenuFromUrl.isPending}>
          {t('storefront.wizard.import.read', 'Read it')}
        </Button>
        <Button
          icon={Camera}
          loading={scanMenuPhotos.isPending}
          onClick={() => chooseFiles('image/*', (files) => scanMenuPhotos.mutate(files.slice(0, 10)))}
        >
          {t('storefront.wizard.import.photos', 'Photos of a menu')}
        </Button>
      </form>
      <Categories
        currency={venue.currency}
        categories={chosen.imported}
        selection={chosen.importedSelection}
        keyOf={importedKey}
        onChange={(importedSelection) => choose({ importedSelection })}
      />
      <Categories
        currency={venue.currency}
        categories={starter}
        selection={chosen.starter}
        keyOf={starterKey}
        onChange={(next) => choose({ starter: next })}
      />
    </>
  )
}

type Props = {
  currency: string
  categories: { name: string; items: { name: string; description?: string; price: number }[] }[]
  selection: Selection
  keyOf: (category: number, item: number) => string
  onChange: (selection: Selection) => void
}

function Categories({ currency, categories, selection, keyOf, onChange }: Props) {
  const { t } = useTranslation('ordering')
  return categories.map(({ name, items }, category) => (
    <section key={keyOf(category, 0)} className="mt-8">
      <h3 className="text-lg font-semibold">{name}</h3>
      <ul className="mt-2 divide-y rounded-lg border bg-card">
        {items.map((item, place) => {
          const key = keyOf(category, place)
          const choice = selection[key] ?? { selected: false, price: item.price }
          const change = (next: Partial<typeof choice>) => onChange({ ...selection, [key]: { ...choice, ...next } })
          return (
            <li key={key} className="flex min-h-12 items-center gap-3 px-4 py-2">
              <div className="min-w-0 flex-1">
                <Checkbox
                  label={item.name}
                  help={item.description}
                  value={choice.selected}
                  onChange={(selected) => change({ selected })}
                />
              </div>
              <div className="w-28">
                <MoneyField
                  hideLabel
                  label={t('storefront.wizard.priceOf', 'Price of {{name}}', { name: item.name })}
                  currency={currency}
                  min={0}
                  value={choice.price}
                  onChange={(price) => change({ price: price ?? 0 })}
                />
              </div>
            </li>
          )
        })}
      </ul>
    </section>
  ))
}
