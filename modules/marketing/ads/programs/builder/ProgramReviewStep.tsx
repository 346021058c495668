/*
 * Shows the finished ad program for a last check and lets its short texts be changed in place. Two
 * sources feed it: the generated program gives the daily amounts, the restricted claims and the
 * company description, while the spec gives the currency and the editable texts. Each edit builds
 * a complete new spec and hands it up through onUpdateSpec, so the texts shown are always those of
 * the props. The media choice works on the draft in inputs instead. An issue row can call back to
 * scroll to that media block and outline it for a moment, which is the one piece of state kept
 * here.
 */
import { comma } from '~/packages/core/languages/comma'
import { FileText, Landmark, ListChecks, ShieldAlert } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import type { AdProgramSpec, CreativeText } from '~/packages/core/marketing/programs/adProgramSpec'
import { wholeProgram, type GeneratedAdProgram } from '~/packages/core/marketing/programs/generatedProgram'
import type { ReviewIssue } from '~/packages/core/marketing/programs/programReadiness'
import { classes } from '~/shared/ui/classes'
import { adPlatformNames, formatAdMoney } from '~/modules/marketing/ads/ads'
import { EditableChipList } from '~/modules/marketing/ads/programs/review/EditableChipList'
import { InlineEditableText } from '~/modules/marketing/ads/programs/review/InlineEditableText'
import { ReviewIssueRow } from '~/modules/marketing/ads/programs/review/ReviewIssueRow'
import { ReviewSectionHeader } from '~/modules/marketing/ads/programs/review/ReviewSectionHeader'
import { MediaChoice } from './MediaChoice'
import { coinsIn } from './shareLook'
import type { StepProps } from './stepProps'
import { LandingPage } from './TextsStep'

type Props = {
  /**
   * Both parts are optional, and the step shows a plain message until both are there.
   */
  research: { generatedProgram?: GeneratedAdProgram; spec?: AdProgramSpec }
  /** What the other steps work with, too. */
  inputs: StepProps
  validation: { issues: ReviewIssue[] }
  /** What the program costs a day, where that is more than a day may cost. */
  budgetRisk?: number
  /**
   * These count as the networks of the program here, and a text added in this step is assigned to
   * all of them.
   */
  enabledPlatforms: AdPlatform[]
  /**
   * Takes the whole spec, not a patch, so a caller has to carry over whatever it does not change.
   */
  onUpdateSpec: (spec: AdProgramSpec) => void
}

/**
 * Milliseconds for which the media block keeps its ring after a jump to it.
 */
const outlined = 2000

/** The last look before a program is built: what is missing, and the short texts once more. */
export function ProgramReviewStep({ research, inputs, validation, budgetRisk, enabledPlatforms, onUpdateSpec }: Props) {
  // The hooks stand above the early return, because React needs the same hooks in the same order
  // on every render, with or without a program.
  const { t } = useTranslation('adPrograms')
  const { generatedProgram, spec } = research
  const media = useRef<HTMLDivElement>(null)
  const [isOutlined, setOutlined] = useState(false)
  if (!generatedProgram || !spec) {
    return <p className="text-sm text-muted-foreground">{t('reviewStep.noProgramData', 'No program data available')}</p>
  }
  const { issues } = validation
  // Handed to each issue row as onAttach. The ring is drawn by the wrapper around MediaChoice, so
  // this works without MediaChoice knowing of it. The ref is empty until that wrapper is mounted,
  // hence the optional call.
  const attach = () => {
    media.current?.scrollIntoView({ behavior: 'smooth', block: 'center' })
    setOutlined(true)
    setTimeout(() => setOutlined(false), outlined)
  }
  return (
    <div className="grid max-w-form gap-8">
      <Counts {...{ generatedProgram, spec, issues, enabledPlatforms, budgetRisk }} />
      {issues.length > 0 && (
        <section>
          <ReviewSectionHeader
            icon={ListChecks}
            title={t('reviewStep.issues', 'Before you publish')}
            description={t('reviewStep.issuesText', 'What is red has to be put right first.')}
          />
          <ul className="divide-y border-y">
            {issues.map((issue) => (
              <ReviewIssueRow
                key={`${issue.platform} ${issue.message}`}
                issue={issue}
                programId={inputs.program.id}
                onAttach={attach}
              />
            ))}
          </ul>
        </section>
      )}
      <Texts spec={spec} networks={enabledPlatforms} onUpdateSpec={onUpdateSpec} />
      <div
        ref={media}
        className={classes('rounded-lg', isOutlined && 'ring-2 ring-ring ring-offset-4 ring-offset-card')}
      >
        <MediaChoice draft={inputs.draft} networks={inputs.networks} />
      </div>
      <Claims generated={generatedProgram} />
    </div>
  )
}

type CountsProps = {
  generatedProgram: GeneratedAdProgram
  spec: AdProgramSpec
  issues: ReviewIssue[]
  enabledPlatforms: AdPlatform[]
  budgetRisk?: number
}

/** The program in a few figures. */
function Counts({ generatedProgram, spec, issues, enabledPlatforms, budgetRisk }: CountsProps) {
  const { t } = useTranslation('adPrograms')
  // The amounts come from the generated program, while the currency and the counts of texts come
  // from the spec. Editing texts below therefore changes the counts but not the daily sum.
  const { budgetAllocation } = wholeProgram(generatedProgram)
  // An entry without a daily amount counts as 0, so 10, none and 5 give 15. An empty allocation
  // gives 0.
  const daily = budgetAllocation.reduce((sum, { dailyAmount = 0 }) => sum + dailyAmount, 0)
  const { currency } = spec.budget
  // Counts the issues of one level: two errors and one warning give 2 for 'error' and 1 for
  // 'warning'.
  const of = (level: ReviewIssue['level']) => issues.filter((one) => one.level === level).length
  // The third entry turns the figure red. The daily sum is red as soon as budgetRisk is given at
  // all, even as 0, and errors are red from the first one, while warnings stay in the normal
  // colour. The labels also serve as React keys, so they have to differ from each other.
  const figures: [label: string, value: string | number, isWrong?: boolean][] = [
    [
      t('reviewStep.daily', 'A day'),
      formatAdMoney(daily, { currency, decimals: coinsIn(daily) }),
      budgetRisk !== undefined,
    ],
    [t('reviewStep.networks', 'Networks'), enabledPlatforms.length],
    [t('reviewStep.headlines', 'Headlines'), spec.creative.headlineLibrary.length],
    [t('reviewStep.descriptions', 'Descriptions'), spec.creative.descriptionLibrary.length],
    [t('reviewStep.errors', 'Errors'), of('error'), of('error') > 0],
    [t('reviewStep.warnings', 'Warnings'), of('warning')],
  ]
  return (
    <dl className="flex flex-wrap gap-x-8 gap-y-4">
      {figures.map(([label, value, isWrong]) => (
        <div key={label}>
          <dt className="text-xs text-muted-foreground">{label}</dt>
          <dd className={classes('heading tnum text-xl', isWrong && 'text-red-text')}>{value}</dd>
        </div>
      ))}
    </dl>
  )
}

type TextsProps = { spec: AdProgramSpec; networks: AdPlatform[]; onUpdateSpec: (spec: AdProgramSpec) => void }

/** Short texts are changed where they stand. What is added is for all networks. */
function Texts({ spec, networks, onUpdateSpec }: TextsProps) {
  const { t } = useTranslation('adPrograms')
  const { brand, creative } = spec
  // Spreads the old creative first, so the libraries that are not named in changes survive. Every
  // call starts from the spec of this render, so changes that belong together have to go into one
  // call.
  const set = (changes: Partial<typeof creative>) => onUpdateSpec({ ...spec, creative: { ...creative, ...changes } })
  // The chip list knows only plain strings, so this finds the entry behind each string again to
  // keep its platforms. With A on one network and B on two, the strings B, C give B with its two
  // networks and C with all of them, while A is dropped. The order is that of the strings. A
  // reworded text matches nothing and so counts as new.
  const merged = (library: CreativeText[], texts: string[]): CreativeText[] => {
    // A copy, because entries are taken out of it below and the library belongs to the spec in the
    // props.
    const left = [...library]
    return texts.map((text) => {
      const at = left.findIndex((one) => one.text === text)
      // A matched entry is removed from the copy, so that two equal texts each get their own entry
      // back instead of both getting the first. The inner fallback is there for the type, since an
      // index that was found yields an entry.
      return at === -1 ? { text, platforms: networks } : (left.splice(at, 1)[0] ?? { text, platforms: networks })
    })
  }
  // The constant type keeps the names as literal keys of creative, which lets one row template
  // read and write all three libraries.
  const lists = [
    ['headlineLibrary', t('reviewStep.headlines', 'Headlines')],
    ['descriptionLibrary', t('reviewStep.descriptions', 'Descriptions')],
    ['primaryTextLibrary', t('texts.main', 'Main texts')],
  ] as const
  return (
    <section>
      <ReviewSectionHeader
        icon={FileText}
        title={t('reviewStep.texts', 'What the ads say')}
        description={networks.map((one) => adPlatformNames[one]).join(comma())}
      />
      <dl className="grid gap-x-4 gap-y-4 text-sm sm:grid-cols-[9rem_1fr]">
        <dt className="py-0.5 text-muted-foreground">{t('brand.product', 'Product or brand')}</dt>
        <dd className="min-w-0">
          <InlineEditableText
            label={t('brand.product', 'Product or brand')}
            value={brand.productName ?? ''}
            onSave={(productName) => onUpdateSpec({ ...spec, brand: { ...brand, productName } })}
          />
        </dd>
        {lists.map(([library, label]) => (
          <div key={library} className="contents">
            <dt className="py-0.5 text-muted-foreground">{label}</dt>
            <dd className="min-w-0">
              <EditableChipList
                label={label}
                items={creative[library].map(({ text }) => text)}
                onUpdate={(texts) => set({ [library]: merged(creative[library], texts) })}
              />
            </dd>
          </div>
        ))}
        <dt className="py-0.5 text-muted-foreground">{t('texts.page', 'Landing page')}</dt>
        <dd className="max-w-96 min-w-0">
          <LandingPage
            hideLabel
            url={creative.landingPages[0]?.url ?? ''}
            onChange={(url) => set({ landingPages: url ? [{ ...creative.landingPages[0], url }] : [] })}
          />
        </dd>
      </dl>
    </section>
  )
}

/** What nobody may forget while reading the texts once more. */
function Claims({ generated }: { generated: GeneratedAdProgram }) {
  const { t } = useTranslation('adPrograms')
  // Both sections come from the generated program and are read-only. Each is left out when it has
  // nothing to show, so the whole block may render empty.
  const { compliance, brandSummary } = wholeProgram(generated)
  return (
    <>
      {compliance.restrictedClaims.length > 0 && (
        <section>
          <ReviewSectionHeader icon={ShieldAlert} title={t('brand.claims', 'What must not be claimed')} />
          <ul className="list-disc ps-5 text-sm">
            {compliance.restrictedClaims.map((claim) => (
              <li key={claim}>{claim}</li>
            ))}
          </ul>
        </section>
      )}
      {brandSummary.companyDescription && (
        <section>
          <ReviewSectionHeader icon={Landmark} title={t('brand.company', 'The company')} />
          <p className="text-sm whitespace-pre-line">{brandSummary.companyDescription}</p>
        </section>
      )}
    </>
  )
}
