import { BrandImageField } from '~/modules/brand/services/portals/BrandImageField'
import { useObservable } from '~/shared/editor/observable'
import { usePortalEditor } from './portalEditor'

type Field = 'logo_url' | 'logo_url_dark' | 'favicon_url'
const slots: Record<Field, string> = { logo_url: 'logo', logo_url_dark: 'logo-dark', favicon_url: 'favicon' }

type Props = { field: Field; label: string; isDark?: boolean }

/** A logo or the small sign of a portal. */
export function PortalImageField({ field, ...look }: Props) {
  const { content, change } = usePortalEditor()
  const { [field]: url } = useObservable(content)
  return (
    <BrandImageField
      {...look}
      slot={slots[field]}
      value={url}
      onChange={(next) => change({ key: 'portals:steps.picture', english: 'Change picture' }, { [field]: next })}
    />
  )
}
