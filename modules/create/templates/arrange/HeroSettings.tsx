import { useState } from 'react'
import { HomeHero } from '~/modules/create/templates/home/HomeHero'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import type { Arrangement } from './useArrangement'
import { MediaButton } from './MediaButton'

/** The picture or film above the templates. */
export function HeroSettings({ config: { hero }, change }: Arrangement) {
  const { t } = useTranslation('studio')
  const [typed, setTyped] = useState<string>()
  const address = typed ?? hero.video_url ?? ''
  const isAddress = /^(https?:\/\/)?[^\s/]+\.[^\s/]+\/\S+$/i.test(address.trim()) || !address.trim()
  const set = (next: Partial<typeof hero>) => change({ hero: { ...hero, ...next } })
  const leave = () => {
    if (typed === undefined || !isAddress) return
    setTyped(undefined)
    const video_url = typed.trim() || null
    if (video_url !== hero.video_url) set({ video_url })
  }
  return (
    <section aria-label={t('arrange.hero', 'At the top')} className="grid gap-3 border-b pb-6">
      <h2 className="heading text-lg">{t('arrange.hero', 'At the top')}</h2>
      <HomeHero hero={hero} />
      <div className="flex flex-wrap items-end gap-2">
        <div className="min-w-60 flex-1">
          <TextField
            label={t('arrange.film', 'Address of a video')}
            help={t('arrange.filmHelp', 'From YouTube or Vimeo. It plays without sound.')}
            problem={isAddress ? undefined : t('arrange.noAddress', 'This is not the address of a video')}
            inputMode="url"
            value={address}
            onChange={setTyped}
            onBlur={leave}
            onKeyDown={(event) => event.key === 'Enter' && leave()}
          />
        </div>
      </div>
      <div className="flex flex-wrap gap-2">
        <MediaButton
          kind="image"
          label={t('arrange.picture', 'Choose an image')}
          onStored={(thumbnail_url) => set({ thumbnail_url })}
        />
        <MediaButton
          kind="video"
          label={t('arrange.ownFilm', 'Upload a video')}
          onStored={(video_url) => {
            setTyped(undefined)
            set({ video_url })
          }}
        />
        {(hero.thumbnail_url || hero.video_url) && (
          <Button
            size="sm"
            variant="ghost"
            onClick={() => {
              setTyped(undefined)
              set({ thumbnail_url: null, video_url: null })
            }}
          >
            {t('arrange.noHero', 'Show nothing there')}
          </Button>
        )}
      </div>
    </section>
  )
}
