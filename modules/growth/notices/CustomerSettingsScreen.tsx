/*
 * Draws one switch for each customer notice and saves a change as soon as a switch is flipped. The
 * names and texts come from `crmNotices`, so an entry added there appears here without further
 * work. Reading and saving both go through `useCrmNotificationSettings`.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Switch } from '~/shared/ui/Switch'
import { crmNotices, noticeNames } from './crmNotices'
import { useCrmNotificationSettings } from './useCrmNotificationSettings'

/** What administrators decide for everybody who works with customers. */
export function CustomerSettingsScreen() {
  const { t } = useTranslation('crmNotices')
  // `save` takes the complete settings, here `current` with one name replaced, and works out the
  // difference itself. All switches are disabled while `isSaving`, so a second flip cannot start
  // from values that the first is still changing.
  const { read, save, isSaving } = useCrmNotificationSettings()
  return (
    <Page title={t('nav:customerSettings', 'Customers')} width="form">
      <FormSection
        title={t('title', 'Notices')}
        columns={1}
        text={t('text', 'What the team is told about. Everybody chooses in their own settings where it reaches them.')}
      >
        <QueryView query={read} errorTitle={t('failed', 'The settings could not be loaded')}>
          {(current) => (
            <div className="grid gap-5">
              {noticeNames.map((name) => (
                <Switch
                  key={name}
                  label={t(crmNotices[name].label.key, crmNotices[name].label.english)}
                  help={t(crmNotices[name].help.key, crmNotices[name].help.english)}
                  value={current[name]}
                  disabled={isSaving}
                  onChange={(isOn) => save({ ...current, [name]: isOn })}
                />
              ))}
            </div>
          )}
        </QueryView>
      </FormSection>
    </Page>
  )
}
