import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ConnectionStatusBadge } from '~/shared/connections/ConnectionStatusBadge'
import { FeedbackPreview } from '~/shared/feedback/FeedbackPreview'
import { captures, feedbackConfigOf, type FeedbackCapture } from '~/shared/feedback/feedbackConfig'
import { feedbackTypes } from '~/shared/feedback/supportRequest'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { TextField } from '~/shared/ui/TextField'
import { saveSupportSettings, supportSettingsQuery } from '~/modules/support/tickets/settings/supportSettings'
import { normalizeWidgetConfig, serializeWidgetConfig, type WidgetConfig } from './feedbackWidget'

/** Shapes the form with which everybody reports something from inside the application. */
export function FeedbackFormSettings() {
  const { t } = useTranslation('support')
  const settings = useQuery(supportSettingsQuery(useWorkspaceId()))
  return (
    <FormSection
      columns={1}
      title={t('form.title', 'Feedback form')}
      text={t('form.text', 'With it everybody in the workspace reports problems and ideas, with an image of the page.')}
    >
      <span>
        <ConnectionStatusBadge status="connected" />
      </span>
      <QueryView query={settings} size="panel">
        {({ feedback_widget_config }) => <Shape saved={normalizeWidgetConfig(feedback_widget_config)} />}
      </QueryView>
    </FormSection>
  )
}

function Shape({ saved }: { saved: WidgetConfig }) {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const [typed, setTyped] = useState<Partial<WidgetConfig>>({})
  const config = { ...saved, ...typed }
  const change = (part: Partial<WidgetConfig>) => setTyped((now) => ({ ...now, ...part }))
  const stored = serializeWidgetConfig(config)
  const save = useMutation({
    mutationFn: () => saveSupportSettings(workspaceId, { feedback_widget_config: stored }),
    meta: { failureTitle: t('form.notSaved', 'The form could not be saved') },
    onSuccess: async () => {
      void queryClient.invalidateQueries({ queryKey: ['feedback-widget-config'] })
      await queryClient.invalidateQueries({ queryKey: ['support-settings'] })
      setTyped({})
    },
  })
  const names: Record<keyof FeedbackCapture, string> = {
    screenshot: t('form.screenshot', 'Image of the page'),
    screenRecording: t('form.recording', 'Screen recording'),
    userAttachments: t('form.attachments', 'Files'),
    deviceInfo: t('form.device', 'Device'),
    pageUrl: t('form.page', 'Address of the page'),
    locale: t('form.locale', 'Language'),
    timezone: t('form.timezone', 'Time zone'),
    userAgent: t('form.browser', 'Browser'),
  }
  const offered = config.feedbackTypes
  return (
    <form action={() => save.mutate()} className="grid grid-cols-1 gap-x-8 gap-y-6 md:grid-cols-2">
      <div className="grid content-start gap-5">
        <TextField
          label={t('form.heading', 'Title')}
          placeholder={t('feedback:title', 'Report or ask')}
          value={config.title}
          onChange={(title) => change({ title })}
        />
        <div className="flex items-end gap-2">
          <div className="min-w-0 flex-1">
            <ColorPicker
              label={t('form.color', 'Color')}
              value={config.primaryColor || '#2843dc'}
              onChange={(primaryColor) => change({ primaryColor })}
            />
          </div>
          {config.primaryColor && (
            <Button onClick={() => change({ primaryColor: '' })}>{t('form.usualColor', 'Default')}</Button>
          )}
        </div>
        <Choices legend={t('form.types', 'What it offers')}>
          {Object.entries(feedbackTypes).map(([type, { key, english }]) => (
            <Checkbox
              key={type}
              label={t(key, english)}
              value={offered.includes(type)}
              // Something is left to choose.
              disabled={offered.length === 1 && offered.includes(type)}
              onChange={(isOffered) =>
                change({
                  feedbackTypes: Object.keys(feedbackTypes).filter((one) =>
                    one === type ? isOffered : offered.includes(one),
                  ),
                })
              }
            />
          ))}
        </Choices>
        <Choices legend={t('form.required', 'Required')}>
          <Checkbox
            label={t('feedback:subject', 'Subject')}
            value={config.requireSubject}
            onChange={(requireSubject) => change({ requireSubject })}
          />
          <Checkbox
            label={t('feedback:description', 'Description')}
            value={config.requireDescription}
            onChange={(requireDescription) => change({ requireDescription })}
          />
        </Choices>
        <Choices legend={t('form.capture', 'What may be included')}>
          {captures.map((name) => (
            <Checkbox
              key={name}
              label={names[name]}
              value={config.capture[name]}
              onChange={(isOn) => change({ capture: { ...config.capture, [name]: isOn } })}
            />
          ))}
        </Choices>
      </div>
      <FeedbackPreview config={feedbackConfigOf(stored, null)} />
      <div className="col-span-full">
        <SaveBar
          isChanged={JSON.stringify(stored) !== JSON.stringify(serializeWidgetConfig(saved))}
          loading={save.isPending}
          onDiscard={() => setTyped({})}
        />
      </div>
    </form>
  )
}

function Choices({ legend, children }: { legend: string; children: React.ReactNode }) {
  return (
    <fieldset>
      <legend className="mb-2 text-sm font-medium">{legend}</legend>
      <div className="grid grid-cols-2 gap-2">{children}</div>
    </fieldset>
  )
}
