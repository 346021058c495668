/*
 * Shows the facts of the business profile as cards whose entries are edited in place, above them
 * how complete the profile is and what to add next. Everything read and written goes through
 * useBrainProfile. A fact is turned into text for display, checked as text, and read back into a
 * change when it is saved. One right decides between reading and editing throughout the screen.
 */
import { BrainCircuit, FileText, Plus } from 'lucide-react'
import { useState } from 'react'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { Text } from '~/packages/core/text'
import { LongTextProperty, TextProperty } from '~/shared/records/properties'
import { WayTo } from '~/shared/nav/WayTo'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { Progress } from '~/shared/ui/Progress'
import { PropertyList } from '~/shared/ui/PropertyList'
import { QueryView } from '~/shared/ui/QueryView'
import { text } from '~/packages/core/text'
import { validateAnswer } from '~/modules/knowledge/services/profile/answers'
import { type BrainField, type BrainFile, brainFiles } from '~/modules/knowledge/services/profile/brainFiles'
import { readFact, typeOfFact, writtenFact } from '~/modules/knowledge/services/profile/factText'
import { SetupCard } from './SetupCard'
import { useBrainProfile } from '~/modules/knowledge/services/profile/useBrainProfile'
import { MarkedText } from '~/shared/ui/MarkedText'

/**
 * A dynamic import keeps the wizard's code out of this screen's static imports. The last step
 * picks the named export from the loaded module.
 */
const DocumentWizard = promptPart(() => import('./documents/DocumentWizard').then((file) => file.DocumentWizard))

/**
 * The cards are drawn in this order. Each file name is the key into brainFiles, which supplies the
 * fields of the card, so a field added there appears here without a change to this list.
 */
const cards: { file: BrainFile; title: Text }[] = [
  { file: 'Business-Profile', title: text('profile:cards.profile', 'Profile') },
  { file: 'Services-Pricing', title: text('profile:cards.services', 'Services and prices') },
  { file: 'Brand-Voice', title: text('profile:cards.voice', 'Voice') },
  { file: 'Compliance-Rules', title: text('profile:cards.rules', 'Rules') },
]

/** What the AI knows of the business: each fact can be corrected where it stands. */
export function ProfileScreen() {
  const { t, i18n } = useTranslation('profile')
  // The percentage runs from 0 to 100, while the percent format and the progress bar take a share:
  // 42 becomes 0.42 and is written as "42%" in English. Of the missing fields, the first three are
  // offered, in the order in which they come.
  const { query, profile, completeness, save } = useBrainProfile()
  // Governs the wizard button, the missing fields, the setup card and each save. Whoever lacks it
  // sees the cards without a way to save, or the empty state while nothing is set up; whoever has
  // it gets the cards even before the setup, so that facts can be entered right away.
  const canEdit = useModuleAccess().canAccess('knowledge', 'contribute')
  // The wizard is mounted only while this is true, so closing it removes the component altogether.
  const [isWriting, setWriting] = useState(false)
  // Makes the save function for one field, or undefined for somebody who may only read. Cleared
  // input arrives as null and is treated as empty text. mutateAsync is used because its promise
  // goes back to the field and rejects when the save fails; mutate would return nothing to wait
  // for.
  const set = (field: BrainField) =>
    canEdit ? (words: string | null) => save.mutateAsync({ changes: readFact(field, words ?? '') }) : undefined
  // Makes the check for one field, by the type that the fact has. It returns the translated
  // problem, or the empty result of validateAnswer as it is when the words are fine.
  const check = (field: BrainField) => (words: string | null) => {
    const problem = validateAnswer(words ?? '', typeOfFact(field), false)
    return problem && t(problem.key, problem.english)
  }
  return (
    <Page
      title={t('nav:businessProfile', 'Business profile')}
      width="page"
      actions={
        canEdit && (
          <Button icon={FileText} onClick={() => setWriting(true)}>
            {t('docWizard:write', 'Write documents')}
          </Button>
        )
      }
    >
      <QueryView query={query} errorTitle={t('failed', 'The business profile could not be loaded')}>
        {({ isSetUp }) =>
          !isSetUp && !canEdit ? (
            <EmptyState
              icon={BrainCircuit}
              title={t('none', 'The AI does not know your business yet')}
              text={t('noneText', 'Somebody who writes in Knowledge can set it up')}
            />
          ) : (
            <div className="grid gap-5">
              <section className="rounded-lg border bg-card p-4">
                <p className="text-sm text-muted-foreground">
                  <MarkedText
                    text={t('known', '<b>{{percent}}</b> of what helps the AI most is known')}
                    values={{
                      percent: (completeness.overallPercent / 100).toLocaleString(i18n.language, { style: 'percent' }),
                    }}
                    marks={{ b: <b className="heading tnum me-1 text-2xl text-foreground" /> }}
                  />
                </p>
                <div className="mt-3">
                  <Progress
                    label={t('complete', 'How complete the profile is')}
                    value={completeness.overallPercent / 100}
                  />
                </div>
                {canEdit && completeness.missingFields.length > 0 && (
                  <div className="mt-4">
                    <h2 className="flex items-center gap-1.5 text-sm font-semibold">
                      <Plus size={14} aria-hidden />
                      {t('addNext', 'Add these next')}
                    </h2>
                    <PropertyList showsEmpty>
                      {completeness.missingFields.slice(0, 3).map(({ field, words }) => (
                        <TextProperty
                          key={field}
                          label={t(words.key, words.english)}
                          value=""
                          save={set(field)}
                          check={check(field)}
                        />
                      ))}
                    </PropertyList>
                  </div>
                )}
              </section>
              {canEdit && <SetupCard />}
              <div className="grid items-start gap-5 lg:grid-cols-2">
                {cards.map(({ file, title }) => (
                  <Card key={file} title={t(title.key, title.english)}>
                    <div className="px-4 pb-4">
                      <PropertyList showsEmpty>
                        {brainFiles[file].map(({ field, words }) => {
                          // Shared by the short and the long kind of field. writtenFact gives the
                          // stored value as text in the reader's language, and set goes the other
                          // way through readFact, so the two have to agree on how a fact is
                          // written.
                          const props = {
                            label: t(words.key, words.english),
                            value: writtenFact(profile, field, i18n.language),
                            save: set(field),
                            check: check(field),
                          }
                          // These two fields hold running text and get the long input. The name of
                          // the draft contains the field, so the two never share one. The key
                          // stands outside the spread because React wants it passed directly.
                          return field === 'business_description' || field === 'tone_guidelines' ? (
                            <LongTextProperty key={field} {...props} draftOf={`brain ${field}`} />
                          ) : (
                            <TextProperty key={field} {...props} />
                          )
                        })}
                      </PropertyList>
                      {file === 'Business-Profile' && (
                        <WayTo href="/ops/entity">{t('ofCompany', 'Name, address and numbers of the company')}</WayTo>
                      )}
                    </div>
                  </Card>
                ))}
              </div>
            </div>
          )
        }
      </QueryView>
      {isWriting && <DocumentWizard onClose={() => setWriting(false)} />}
    </Page>
  )
}
