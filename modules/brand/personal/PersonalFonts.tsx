import { Plus, Type, X } from 'lucide-react'
import { useState } from 'react'
import type { BrandFont } from '~/packages/core/brand/brandKitEdits'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { usePersonalBrandKit } from '~/shared/brand/usePersonalBrandKit'
import { offeredFonts, useTextFonts } from '~/shared/fonts/brandFonts'
import { useFontsLoaded } from '~/shared/fonts/useFontsLoaded'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { Skeleton } from '~/shared/ui/Skeleton'
import { usePersonalKitChange } from './usePersonalKitChange'

/** A person's own typefaces, each in a line of its own. */
export function PersonalFonts() {
  const { t } = useTranslation('brand')
  const { formData, kitId, isLoading, isError, refetch } = usePersonalBrandKit()
  const { save, isBeginning } = usePersonalKitChange(kitId)
  // The next change joins the last one, also before that is stored.
  const [chosen, setChosen] = useState<BrandFont[]>()
  const fonts = chosen ?? formData.fonts
  const keep = (next: BrandFont[]) => {
    setChosen(next)
    save({ fonts: next })
  }
  const { data } = useTextFonts(useWorkspaceId())
  useFontsLoaded(fonts.map(({ family }) => family))
  const options = offeredFonts(data?.families ?? [], []).map(({ family }) => ({ value: family, label: family }))
  const add = () => {
    const font: BrandFont = {
      id: crypto.randomUUID(),
      family: 'Golos Text',
      weights: [400, 700],
      source: 'google',
      label: t('kit.text', 'Text'),
    }
    keep([...fonts, font])
  }
  const button = (
    <Button variant="primary" icon={Plus} loading={isBeginning} onClick={add}>
      {t('kit.addFont', 'Add font')}
    </Button>
  )
  if (isLoading) return <Skeleton rows={4} />
  if (isError)
    return (
      <ErrorState title={t('personal.kitsFailed', 'Your kits could not be loaded')} onRetry={() => void refetch()} />
    )
  if (fonts.length === 0)
    return (
      <EmptyState
        icon={Type}
        title={t('personal.noFonts', 'No fonts yet')}
        text={t('personal.fontsText', 'Keep the fonts that you write with')}
        actions={button}
      />
    )
  return (
    <div className="grid max-w-form gap-6">
      <ul className="grid gap-6">
        {fonts.map((font) => (
          <li key={font.id} className="grid gap-2">
            <p dir="auto" className="text-2xl" style={{ fontFamily: `"${font.family.replaceAll('"', '')}"` }}>
              {t('kit.pangram', 'The quick brown fox jumps over the lazy dog')}
            </p>
            <div className="flex items-center gap-2">
              <div className="min-w-0 flex-1">
                <Combobox
                  hideLabel
                  label={t('kit.typeface', 'Font')}
                  options={options}
                  value={font.family}
                  onChange={(family) =>
                    family && keep(fonts.map((one) => (one.id === font.id ? { ...one, family } : one)))
                  }
                />
              </div>
              <IconButton
                icon={X}
                label={t('personal.removeFont', 'Remove {{name}}', { name: font.family })}
                onClick={() => keep(fonts.filter(({ id }) => id !== font.id))}
              />
            </div>
          </li>
        ))}
      </ul>
      <span>{button}</span>
    </div>
  )
}
