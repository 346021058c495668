import { inSentence } from '~/packages/core/languages/inSentence'
import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { MissingAI } from '~/shared/connections/MissingAI'
import { notifyGatewayError } from '~/shared/errors/notifyGatewayError'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { writePart } from './writePart'

const contentTypes = [
  { id: 'section', name: text('builder:aiContent.section', 'Full Section') },
  { id: 'hero', name: text('builder:aiContent.hero', 'Hero Banner') },
  { id: 'cta', name: text('builder:aiContent.cta', 'Call to Action') },
  { id: 'features', name: text('builder:aiContent.features', 'Features List') },
  { id: 'testimonial', name: text('builder:aiContent.testimonial', 'Testimonial') },
  { id: 'pricing', name: text('builder:aiContent.pricing', 'Pricing Card') },
  { id: 'footer', name: text('builder:aiContent.footer', 'Footer') },
  { id: 'custom', name: text('builder:aiContent.custom', 'Custom Prompt') },
]

/** A new part of the page as somebody describes it, with its texts. */
export function GenerateDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('builder')
  const editor = usePageEditor()
  const { data: hasAI } = useQuery(aiProviderQuery)
  const [type, setType] = useState('section')
  const [about, setAbout] = useState('')
  const [isTried, setTried] = useState(false)
  const chosen = contentTypes.find(({ id }) => id === type)?.name
  const mode = {
    website: t('aiContent.website', 'website'),
    newsletter: t('aiContent.newsletter', 'email'),
    document: t('aiContent.document', 'document'),
  }[editor.kind]
  const write = useMutation({
    meta: { tellsFailure: true },
    mutationFn: () =>
      writePart(editor, { what: type === 'custom' ? '' : (chosen?.english ?? ''), about: about.trim() }),
    onSuccess: (markup) => {
      editor.add(markup)
      showToast({ title: t('aiContent.contentGenerated', 'Content generated successfully!') })
      onClose()
    },
    onError: (error) => {
      console.warn('No part of a page could be written:', error)
      if (notifyGatewayError(error)) return
      const title = t('aiContent.generationFailed', 'Failed to generate content. Please try again.')
      showToast({ kind: 'error', title })
    },
  })
  const submit = () => {
    setTried(true)
    if (about.trim()) write.mutate()
  }
  return (
    <Dialog
      title={t('aiContent.generateWithAI', 'Generate with AI')}
      text={t(
        'aiContent.describeContent',
        'Describe what you want to create and AI will generate the {{mode}} content for you.',
        { mode },
      )}
      onClose={onClose}
      isFilled={about.trim() !== ''}
      action={{
        label: t('aiContent.generate', 'Generate'),
        onClick: submit,
        loading: write.isPending,
        disabled: hasAI === false,
      }}
    >
      <div className="grid gap-4">
        <Select
          label={t('aiContent.type', 'Content')}
          value={type}
          options={contentTypes.map(({ id, name }) => ({ value: id, label: t(name.key, name.english) }))}
          onChange={setType}
        />
        <Textarea
          label={t('aiContent.description', 'Description')}
          rows={5}
          maxLength={2000}
          value={about}
          onChange={setAbout}
          placeholder={
            type === 'custom' || !chosen
              ? t('aiContent.describeCustom', 'Describe exactly what you want to create...')
              : t('aiContent.describeType', 'Describe your {{type}}...', {
                  type: inSentence(t(chosen.key, chosen.english)),
                })
          }
          problem={
            isTried && !about.trim() ? t('aiContent.pleaseEnterDescription', 'Please enter a description') : undefined
          }
        />
        {hasAI === false ? (
          <MissingAI text={t('aiContent.noAI', 'AI is not available here yet, so nothing can be written here.')} />
        ) : (
          <p className="text-sm text-muted-foreground">
            <strong className="font-medium text-foreground">{t('aiContent.tips', 'Tips:')}</strong>{' '}
            {t(
              'aiContent.tipsDescription',
              'Be specific about colors, layout, and content. Mention your brand style, target audience, or any specific elements you want included.',
            )}
          </p>
        )}
      </div>
    </Dialog>
  )
}
