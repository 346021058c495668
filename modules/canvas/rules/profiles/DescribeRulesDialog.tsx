/*
 * Turns a typed sentence into proposed rules, lets a person uncheck some of them, and writes the
 * rest into the open design. The request goes through suggestRules as a mutation; its answer is
 * held in data, and the ids of unchecked proposals in left. Proposals draws both and hands back a
 * new left set, while withoutLeft filters the answer by the same ids, so the ids built in these
 * two functions must agree. The design changes in apply, and once more if Undo in the toast is
 * used.
 */
import { colon } from '~/packages/core/languages/colon'
import { comma } from '~/packages/core/languages/comma'
import { useMutation } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { NoAIProviderError } from '~/packages/core/ai/gatewayErrors'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { describeSelector } from '~/packages/core/templates/rules/describeSelector'
import { isEmptyBody, type ProfileBody, type RuleMap } from '~/packages/core/templates/rules/profileBody'
import { withProfile } from '~/packages/core/templates/rules/ruledDesign'
import { labelOfKey } from '~/shared/drawing/permissions/describeProfile'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { ruledDesign, writeRules } from './rulesOfDesign'
import { type Suggestion, suggestRules } from './suggestRules'

/** Each proposal has a name, under which it can be left out. */
function withoutLeft({ projectPerms, defaultElementPerms, pagePerms, elementRules }: ProfileBody, left: Set<string>) {
  // The id joins the part and the key with a space, as single does in Proposals. The part keeps
  // one key apart in the two maps: with "design design_share" in left, design_share goes from
  // projectPerms, but the same key under "elements" would stay.
  const kept = (part: string, rules: RuleMap) =>
    Object.fromEntries(Object.entries(rules).filter(([key]) => !left.has(`${part} ${key}`)))
  // Element rules go by their own id, such as "ai-0". Page rules have no row to uncheck, so they
  // pass through as they are.
  return {
    projectPerms: kept('design', projectPerms),
    defaultElementPerms: kept('elements', defaultElementPerms),
    pagePerms,
    elementRules: elementRules.filter(({ id }) => !left.has(id)),
  }
}

type ListProps = { suggestion: Suggestion; left: Set<string>; onLeave: (left: Set<string>) => void }

function Proposals({ suggestion: { body, warnings }, left, onLeave }: ListProps) {
  const { t } = useTranslation('rules')
  // Takes unknown because a rule map can also hold the boolean of "locked": true, which falls
  // through to "yes".
  const words = (value: unknown) =>
    value === 'allow'
      ? t('describe.allow', 'allowed')
      : value === 'deny'
        ? t('describe.deny', 'forbidden')
        : value === 'restricted'
          ? t('describe.restricted', 'with approval')
          : t('describe.yes', 'yes')
  // Joins a whole map into one line, with the colon and comma supplied by language helpers instead
  // of fixed signs.
  const listOf = (rules: RuleMap) =>
    Object.entries(rules)
      .map(([key, value]) => `${labelOfKey(key, t)}${colon()}${words(value)}`)
      .join(comma())
  // Makes one row for each key, so that every design or default rule can be unchecked alone. It
  // reuses listOf with a map of a single key to get the label. The id must stay the same as the
  // one withoutLeft tests.
  const single = (part: string, rules: RuleMap) =>
    Object.entries(rules).map(([key, value]) => ({ id: `${part} ${key}`, label: listOf({ [key]: value }), help: '' }))
  // An element rule is one row however many permissions it has: the selector is the label and the
  // permissions are the help text, so it is taken or left as a whole.
  const rows = [
    ...single('design', body.projectPerms),
    ...single('elements', body.defaultElementPerms),
    ...body.elementRules.map(({ id, selector, permissions }) => ({
      id,
      label: describeSelector(selector, t),
      help: listOf(permissions),
    })),
  ]
  return (
    <div className="grid gap-3">
      {isEmptyBody(body) ? (
        <p className="text-sm text-muted-foreground">
          {t('describe.none', 'No rules could be made from that. Say it another way.')}
        </p>
      ) : (
        <fieldset className="grid min-w-0 gap-3">
          <legend className="pb-2 text-sm font-medium">{t('describe.proposed', 'Proposed rules')}</legend>
          {rows.map(({ id, label, help }) => (
            <Checkbox
              key={id}
              label={label}
              help={help || undefined}
              value={!left.has(id)}
              onChange={(isOn) => {
                // React compares state by identity, so a changed copy is handed up. Changing left
                // in place would keep the same set, and the checkboxes would not be drawn anew.
                const next = new Set(left)
                if (isOn) next.delete(id)
                else next.add(id)
                onLeave(next)
              }}
            />
          ))}
        </fieldset>
      )}
      {warnings.length > 0 && (
        <div className="rounded-md bg-amber-soft px-3 py-2 text-sm">
          <p className="font-medium">{t('describe.unclear', 'Not understood')}</p>
          <ul className="list-disc ps-4">
            {warnings.map((warning) => (
              <li key={warning}>{warning}</li>
            ))}
          </ul>
        </div>
      )}
    </div>
  )
}

/** Rules from a sentence. Nothing of them counts before somebody has looked through them. */
export function DescribeRulesDialog({ name, onClose }: { name: string; onClose: () => void }) {
  const { t } = useTranslation('rules')
  const { design } = useCanvasEditor()
  const [request, setRequest] = useState('')
  // Holds what was rejected, not what was chosen, so an empty set means that all proposals are
  // checked.
  const [left, setLeft] = useState(new Set<string>())
  const { mutate, data, isPending, error } = useMutation({
    mutationFn: () => suggestRules(request.trim(), name, ruledDesign(design)),
    // Ids such as "ai-0" come back in the next answer for other rules. Without this reset, a rule
    // unchecked before would leave its new namesake unchecked too.
    onSuccess: () => setLeft(new Set()),
    meta: { tellsFailure: true },
  })
  // Derived at each render from the answer and the unchecked ids, so there is no second copy to
  // keep in step. It is undefined until an answer is there, and the dialog has no action button
  // then.
  const accepted = data && withoutLeft(data.body, left)
  function apply(): void {
    if (!accepted) return
    // Must be read before writeRules changes the design, because Undo in the toast writes exactly
    // this state back, even after the dialog has closed.
    const before = ruledDesign(design)
    writeRules(design, withProfile(before, accepted).design)
    showToast({
      title: t('describe.applied', 'The template has these rules now'),
      duration: 8000,
      action: { label: t('permissionProfilesToolbar.undo', 'Undo'), onClick: () => writeRules(design, before) },
    })
    onClose()
  }
  return (
    <Dialog
      title={t('describe.title', 'Describe rules')}
      text={t(
        'describe.text',
        'Say what people may do with the template, and look through the rules before they count.',
      )}
      onClose={onClose}
      action={
        accepted && !isEmptyBody(accepted) ? { label: t('describe.accept', 'Apply rules'), onClick: apply } : undefined
      }
    >
      <div className="grid gap-4">
        <Textarea
          label={t('describe.request', 'What people may do')}
          placeholder={t('describe.example', 'People may only change names and phone numbers')}
          rows={2}
          value={request}
          onChange={setRequest}
          problem={
            error instanceof NoAIProviderError
              ? t('describe.noProvider', 'AI is not available here yet. Profiles work all the same.')
              : error?.message
          }
        />
        <div>
          <Button icon={Sparkles} loading={isPending} disabled={!request.trim()} onClick={() => mutate()}>
            {t('describe.propose', 'Propose rules')}
          </Button>
        </div>
        {data && <Proposals suggestion={data} left={left} onLeave={setLeft} />}
      </div>
    </Dialog>
  )
}
