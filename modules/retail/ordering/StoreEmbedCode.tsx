/*
 * Builds the snippet that puts the store's menu on another website. The choices live in one
 * StoreEmbed object, and the snippet is derived from it and the order address on each render, so
 * the code to copy follows the controls at once. The menu is queried only to offer its categories.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { orderAddress } from '~/modules/retail/services/store/storeAddresses'
import type { Venue } from '~/modules/retail/services/venue'
import { menuQuery } from '~/modules/retail/services/venuesData'
import { buildStoreEmbedSnippet, type StoreEmbed } from '~/packages/core/hosts/storeEmbed'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CodeToCopy } from '~/shared/sharing/CodeToCopy'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Select } from '~/shared/ui/Select'

/** Brings the store to a website of the venue, whoever has built that. */
export function StoreEmbedCode({ venue }: { venue: Venue }) {
  const { t } = useTranslation('ordering')
  const { data: menu } = useQuery(menuQuery(venue.workspace_id, venue.id))
  // Starts without a category, which means the whole menu. The select needs a string for that
  // choice, so it shows undefined as '' and onChange turns '' back into undefined.
  const [embed, setEmbed] = useState<StoreEmbed>({ theme: 'auto', layout: 'grid', showCart: true })
  // Merges one setting into the latest state, so the others survive: change({ layout: 'list' })
  // leaves theme and showCart as they were.
  const change = (part: Partial<StoreEmbed>) => setEmbed((before) => ({ ...before, ...part }))
  // The categories that have at least one item. Before the menu has loaded this is new
  // Set(undefined), an empty set, so no separate guard is needed.
  const sold = new Set(menu?.items.map(({ category_id }) => category_id))
  // Leaves out categories without items: with a, b and c in the menu and items only in a and c, b
  // is not offered. The order of the menu is kept.
  const categories = (menu?.categories ?? []).filter(({ id }) => sold.has(id))
  return (
    <section className="mt-8 max-w-form">
      <h2 className="heading text-lg">{t('embed.title', 'On your own website')}</h2>
      <p className="mt-1 text-sm text-muted-foreground">
        {t('embed.text', 'Show the menu there. Guests order without leaving your website.')}
      </p>
      <div className="my-4 grid gap-4 sm:grid-cols-3">
        <Select
          label={t('embed.theme', 'Colors')}
          options={[
            { value: 'auto', label: t('embed.themeAuto', 'Same as the visitor’s device') },
            { value: 'light', label: t('embed.themeLight', 'Light') },
            { value: 'dark', label: t('embed.themeDark', 'Dark') },
          ]}
          value={embed.theme}
          onChange={(theme) => change({ theme })}
        />
        <Select
          label={t('embed.layout', 'Layout')}
          options={[
            { value: 'grid', label: t('embed.layoutGrid', 'Two columns') },
            { value: 'list', label: t('embed.layoutList', 'One column') },
          ]}
          value={embed.layout}
          onChange={(layout) => change({ layout })}
        />
        <Select
          label={t('embed.category', 'What it shows')}
          options={[
            { value: '', label: t('embed.all', 'The whole menu') },
            ...categories.map(({ id, name }) => ({ value: id, label: name })),
          ]}
          value={embed.category ?? ''}
          onChange={(category) => change({ category: category || undefined })}
        />
        <div className="sm:col-span-3">
          <Checkbox
            label={t('embed.cart', 'Guests can order there')}
            value={embed.showCart}
            onChange={(showCart) => change({ showCart })}
          />
        </div>
      </div>
      <CodeToCopy
        title={t('embed.code', 'Code for your website')}
        help={t('embed.codeHelp', 'Paste this where the menu should appear')}
        code={buildStoreEmbedSnippet(embed, orderAddress(venue))}
      />
    </section>
  )
}
