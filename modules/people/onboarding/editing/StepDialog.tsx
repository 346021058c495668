/*
 * Edits one step in a form of its own and hands it back only when it is complete. The chosen kind
 * decides which fields are shown and which of them must be filled in. Nothing is stored from here:
 * the finished step goes to onKeep, which puts it into the journey being edited, and closing
 * without keeping drops what was typed.
 */
import { PagePicker } from '~/modules/knowledge/services/PagePicker'
import { isWhole, newStep, parseQuestions, stepTypes, type EditedStep } from '~/modules/people/onboarding/steps'
import { isOwnVideo } from '~/modules/people/onboarding/stepVideo'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { VideoField } from './VideoField'

/**
 * Without a step the dialog adds a new one, starting from newStep and with other words in the
 * title and on the button.
 */
type Props = { step?: EditedStep; onKeep: (step: EditedStep) => void; onClose: () => void }

/**
 * Accepts a web address with http or https, or a path within the app, each with something after
 * the prefix and no spaces inside. So /customers/deals passes, while customers/deals and a lone /
 * do not. Spaces around it are ignored.
 */
const isAddress = (address: string) => /^(https?:\/\/|\/)\S+$/.test(address.trim())

/** What there is to do in a step of a journey. */
export function StepDialog({ step, onKeep, onClose }: Props) {
  const { t } = useTranslation('journeys')
  // Gives, for each field, either false or the message to show. Only the title is required for
  // each kind of step.
  const form = useForm<EditedStep>(step ?? newStep, ({ step_type, title, questions, video_url, href, text, page }) => {
    const asked = parseQuestions(questions)
    // The check for an empty list is needed because every() is true when there is nothing to test;
    // a quiz without questions would otherwise count as complete.
    const isIncomplete = asked.length === 0 || !asked.every(isWhole)
    // Each check below the title names its kind of step first. Values typed for one kind stay in
    // the form when another is chosen, and without that condition a hidden field could block the
    // button with a message nobody sees. A video may be an address or an uploaded one, and a
    // document to sign needs a text or a wiki page, not both.
    return {
      title: !title.trim() && t('step.nameless', 'Say what the step is called'),
      questions:
        step_type === 'complete_quiz' &&
        isIncomplete &&
        t('step.questionsWrong', 'Each question needs at least two answers, with the right one after *'),
      video_url:
        step_type === 'watch_video' &&
        !isAddress(video_url) &&
        !isOwnVideo(video_url) &&
        t('step.noFilm', 'Enter the address of the video'),
      href: step_type === 'guided_tour' && !isAddress(href) && t('step.noPage', 'Enter the address of a page'),
      text:
        step_type === 'sign_document' &&
        !text.trim() &&
        !page &&
        t('step.nothing', 'Write what is to be signed, or choose a page'),
    }
  })
  const { values, field } = form
  // Follows the select as it changes, so the fields switch at once. Quizzes have questions in
  // place of the text, and meet_team has neither.
  const { step_type: type } = values
  // If the check fails, the dialog stays open with what was typed. Otherwise the step is handed
  // over before closing, because closing takes this form and its values away.
  const keep = () => {
    if (!form.check()) return
    onKeep(values)
    onClose()
  }
  return (
    <Dialog
      title={step ? t('step.edit', 'Step') : t('addStep', 'Add step')}
      onClose={onClose}
      action={{ label: step ? t('step.keep', 'Keep step') : t('addStep', 'Add step'), onClick: keep }}
    >
      <div className="grid gap-4 sm:grid-cols-2 sm:*:has-[textarea]:col-span-2">
        <Select {...field('step_type')} label={t('step.type', 'Kind')} options={useTextOptions(stepTypes)} />
        <TextField {...field('title')} required label={t('step.title', 'Title')} />
        {(type === 'read_page' || type === 'sign_document') && (
          <div className="sm:col-span-2">
            <PagePicker {...field('page')} label={t('step.page', 'Page of the wiki')} />
          </div>
        )}
        {type === 'watch_video' && (
          <div className="sm:col-span-2">
            <VideoField {...field('video_url')} stepId={values.id} />
          </div>
        )}
        {type === 'guided_tour' && (
          <div className="sm:col-span-2">
            <TextField {...field('href')} label={t('step.href', 'Page to look at')} placeholder="/customers/deals" />
          </div>
        )}
        {type === 'complete_quiz' ? (
          <>
            <Textarea
              {...field('questions')}
              rows={10}
              label={t('step.questions', 'Questions')}
              help={t(
                'step.questionsHelp',
                'Write the answers below each question: the right one after *, the others after -',
              )}
              placeholder={t(
                'step.questionsExample',
                'Above which temperature must a kiln stay closed?\n* 100 °C\n- 40 °C',
              )}
            />
            <NumberField
              {...field('passing_score')}
              min={1}
              max={100}
              decimals={0}
              unit="%"
              label={t('step.mark', 'Pass mark')}
            />
            <div className="sm:col-span-2">
              <Checkbox
                {...field('proctoring_enabled')}
                label={t('step.camera', 'Ask for the camera, to see whether somebody is there')}
              />
            </div>
          </>
        ) : (
          type !== 'meet_team' && (
            <Textarea
              {...field('text')}
              rows={8}
              label={t('step.text', 'Text')}
              help={t('step.textHelp', 'A line that begins with ## is a heading, one with - an item of a list')}
            />
          )
        )}
        <div className="sm:col-span-2">
          <Checkbox {...field('is_required')} label={t('step.required', 'Everybody has to complete it')} />
        </div>
      </div>
    </Dialog>
  )
}
