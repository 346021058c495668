import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { readSigningSettings, settingsPatch, usualOf, type ResetScope, type SigningSettings } from './signingSettings'

/** The settings while somebody changes them. What they leave alone follows what colleagues store. */
export function useSigningSettings() {
  const { t } = useTranslation('esignature')
  const { settings, loading, save } = useWorkspaceSettings()
  const [changed, setChanged] = useState<Partial<SigningSettings>>({})
  const stored = readSigningSettings(settings)
  const patch = settingsPatch(stored, changed)
  const change = (values: Partial<SigningSettings>) => setChanged((before) => ({ ...before, ...values }))

  async function resetEnvelopeSettings(scope: ResetScope): Promise<void> {
    const words = {
      all: t('i18n.allSettingsResetToDefaults', 'All settings reset to defaults'),
      emails: t('i18n.emailTemplatesResetToDefaults', 'Email templates reset to defaults'),
      signing: t('i18n.signingPageSettingsResetToDefaults', 'Signing page settings reset to defaults'),
    }
    const isSure = await askToConfirm({
      title: t('resetTitle', 'Reset to defaults?'),
      text: t('resetText', 'What you see changes at once. Signers see it after you save.'),
      action: t('reset', 'Reset'),
    })
    if (!isSure) return
    change(usualOf[scope])
    showToast({ title: words[scope] })
  }
  return {
    draft: { ...stored, ...changed },
    change,
    isLoading: loading,
    isChanged: Object.keys(patch).length > 0,
    isSaving: save.isPending,
    save: () =>
      save.mutate(patch, {
        onSuccess: () => {
          setChanged({})
          showToast({ title: t('settingsSaved', 'Signing settings saved') })
        },
      }),
    discard: () => setChanged({}),
    resetEnvelopeSettings,
  }
}

export type SigningSettingsForm = ReturnType<typeof useSigningSettings>
