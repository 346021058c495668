import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { documentFonts } from '~/packages/core/documents/webFonts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fontsOf, type PortalFont } from '~/packages/core/portals/portal'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { slugOfName } from '~/modules/brand/services/portals/portalAddresses'
import { SlugField } from '~/modules/brand/services/portals/SlugField'
import { usePortalSlugAvailability } from '~/modules/brand/services/portals/useSlugAvailability'
import { useObservable } from '~/shared/editor/observable'
import { brandFontsQuery } from '~/shared/fonts/brandFonts'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { TextField } from '~/shared/ui/TextField'
import { AtPublishing } from './AtPublishing'
import { KitConfig } from './BlockInspector'
import { PortalImageField } from './PortalImageField'
import { usePortalEditor } from './portalEditor'
import { WebFontDialog } from './WebFontDialog'

/** Name and address of the portal, its kit, typefaces and logos. */
export function PortalLookPanel() {
  const { t } = useTranslation('portals')
  const { content, change, typing } = usePortalEditor()
  const { name } = useObservable(content)
  return (
    <div className="min-h-0 overflow-y-auto pb-6">
      <div className="grid gap-4 px-4 pt-1 pb-2">
        <TextField
          {...typing}
          label={t('portal.name', 'Name')}
          autoComplete="off"
          maxLength={120}
          value={name}
          onChange={(next) => change({ key: 'portals:steps.name', english: 'Change name' }, { name: next })}
        />
        <AddressField />
      </div>
      <KitConfig />
      <div className="grid gap-4 px-4">
        <FontField name="headline_font" label={t('builder.headlineFont', 'Heading font')} />
        <FontField name="body_font" label={t('builder.bodyFont', 'Text font')} />
      </div>
      <div className="grid gap-4 px-4 pt-6">
        <PortalImageField field="logo_url" label={t('builder.logoLightLabel', 'Light Mode Logo')} />
        <PortalImageField field="logo_url_dark" label={t('builder.logoDarkLabel', 'Dark Mode Logo')} isDark />
        <PortalImageField field="favicon_url" label={t('builder.favicon', 'Favicon')} />
      </div>
    </div>
  )
}

/** The address changes when somebody has written all of it. */
function AddressField() {
  const { id, content, change } = usePortalEditor()
  const { slug } = useObservable(content)
  const [typed, setTyped] = useState<string>()
  const value = typed ?? slug ?? ''
  const { isAvailable } = usePortalSlugAvailability(value, id)
  const leave = () => {
    if (typed === undefined || isAvailable === false) return
    const next = slugOfName(typed)
    if (next && next !== slug) change({ key: 'portals:steps.address', english: 'Change address' }, { slug: next })
    setTyped(undefined)
  }
  return (
    <div>
      <SlugField ownId={id} value={value} onChange={setTyped} onBlur={leave} />
      <AtPublishing name="slug" />
    </div>
  )
}

const ofKit = 'kit'

/** A typeface of the brand, one that the application has, or any web font by its name. */
function FontField({ name, label }: { name: 'headline_font' | 'body_font'; label: string }) {
  const { t } = useTranslation('portals')
  const { content, change } = usePortalEditor()
  const { settings } = useObservable(content)
  const { data } = useQuery(brandFontsQuery(useWorkspaceId()))
  const [isAsking, setAsking] = useState(false)
  const { headlineFont, bodyFont } = fontsOf(settings)
  const chosen = name === 'headline_font' ? headlineFont : bodyFont
  const uploaded = data?.uploaded ?? []
  const families = [...new Set([...(chosen ? [chosen.family] : []), ...(data?.families ?? []), ...documentFonts])]
  const set = (font: PortalFont | null) =>
    change({ key: 'portals:steps.font', english: 'Change font' }, { settings: { ...settings, [name]: font } })
  return (
    <div className="grid gap-1">
      <Combobox
        label={label}
        options={[
          { value: ofKit, label: t('builder.fontOfKit', 'Same as the brand kit') },
          ...families.map((family) => ({ value: family, label: family })),
        ]}
        value={chosen?.family ?? ofKit}
        onChange={(family) =>
          set(
            !family || family === ofKit ? null : { family, source: uploaded.includes(family) ? 'uploaded' : 'google' },
          )
        }
      />
      <span>
        <Button size="sm" variant="link" onClick={() => setAsking(true)}>
          {t('builder.webFont', 'Web font by its name')}
        </Button>
      </span>
      {isAsking && <WebFontDialog onFont={set} onClose={() => setAsking(false)} />}
    </div>
  )
}
