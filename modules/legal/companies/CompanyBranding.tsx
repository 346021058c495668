import { useMutation, useQuery } from '@tanstack/react-query'
import { ImageUp } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { logoAddress } from '~/shared/companies/companies'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { logoForPapers } from '~/shared/brand/storeLogo'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { brandKitLogoUrl, brandKitsQuery, uploadLogo } from './companiesData'
import { kitBranding } from './kitBranding'
import { takeShown } from '~/shared/ui/takeShown'
import type { CompanyFormControl } from './useCompanyForm'

const mostBytes = 2 * 1024 * 1024
const noKit = 'none'

export function CompanyBranding({ control: { form, change } }: { control: CompanyFormControl }) {
  const { t } = useTranslation('legal')
  const picker = useRef<HTMLInputElement>(null)
  const { branding } = useWorkspaceBranding()
  const logo = form.logo_url || branding.logo_url
  const userId = useUserId()
  const { data: kits = [] } = useQuery(brandKitsQuery(useWorkspaceId()))
  const upload = useMutation({
    mutationFn: (file: File) => uploadLogo(userId, file),
    meta: { tellsFailure: true },
    onSuccess: (logo_url) => {
      change({ logo_url })
      showToast({ title: t('common:settingsEntity.toasts.logoUploadedSaveToApply', 'Logo uploaded — save to apply') })
    },
    onError: () => showToast({ kind: 'error', title: t('common:settingsEntity.toasts.uploadFailed', 'Upload failed') }),
  })
  const take = (file: File | undefined) => {
    if (!file) return
    if (!file.type.startsWith('image/')) {
      const title = t('common:settingsEntity.toasts.pleaseUploadAnImageFile', 'Please upload an image file')
      showToast({ kind: 'error', title })
    } else if (file.size > mostBytes) {
      const title = t('common:settingsEntity.toasts.logoMustBeUnder2mb', 'Logo must be under 2MB')
      showToast({ kind: 'error', title })
    } else upload.mutate(file)
  }
  const chooseKit = async (id: string) => {
    const kit = kits.find((one) => one.id === id)
    if (!kit) return change({ brand_kit_id: null, brand_kit_name: '', brand_branding: null })
    change({ brand_kit_id: id, brand_kit_name: kit.name, brand_branding: kitBranding(kit) })
    const logo_url = await brandKitLogoUrl(id)
    if (logo_url) change({ logo_url: await logoForPapers(logo_url, userId).catch(() => logo_url) })
  }

  return (
    <FormSection title={t('branding', 'Branding')}>
      <div className="grid content-start gap-1.5">
        <span className="text-sm font-medium">{t('logo', 'Logo')}</span>
        <div className="flex items-center gap-3">
          {logo && (
            <img
              src={logoAddress(logo) ?? undefined}
              alt={t('logo', 'Logo')}
              className="h-14 max-w-40 rounded-md border bg-white object-contain p-1.5"
            />
          )}
          <Button icon={ImageUp} loading={upload.isPending} onClick={() => picker.current?.click()}>
            {logo ? t('changeLogo', 'Change') : t('uploadLogo', 'Upload logo')}
          </Button>
          {form.logo_url && (
            <Button variant="ghost" onClick={() => change({ logo_url: '' })}>
              {t('common:remove', 'Remove')}
            </Button>
          )}
          <input
            ref={picker}
            type="file"
            accept="image/*"
            hidden
            aria-label={t('logo', 'Logo')}
            onChange={(event) => {
              takeShown([...(event.target.files ?? [])], 'image/*', ([file]) => take(file))
              event.target.value = ''
            }}
          />
        </div>
        <p className="text-xs text-muted-foreground">
          {logo && !form.logo_url
            ? t('workspaceLogoHelp', 'The logo of your workspace, until you choose another one here')
            : t('logoHelp', 'An image of up to 2 MB')}
        </p>
      </div>
      <Select
        label={t('brandKit', 'Brand kit')}
        help={t('brandKitHelp', 'Its logo, colors and fonts go on the documents of this entity')}
        options={[
          { value: noKit, label: t('noKit', 'None') },
          ...kits.map(({ id, name }) => ({ value: id, label: name })),
        ]}
        value={form.brand_kit_id ?? noKit}
        onChange={(id) => void chooseKit(id)}
      />
    </FormSection>
  )
}
