/*
 * Shows the rules for a whole design and writes them back one change at a time through
 * useDesignRules. Handing out the design has three states per action, while other design and
 * library rights are plain switches built by one shared row function. A switch shows the outcome
 * of the rules, whereas its reset depends on whether a rule is stored under that very key.
 * Sections for export, backgrounds and quick permissions follow and get no props from here.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { InspectorSection } from '~/modules/canvas/editor/inspector/InspectorSection'
import { decidingRule } from '~/packages/core/templates/rules/decidingRule'
import { type DesignKey, designRules } from '~/packages/core/templates/rules/permissionCatalogue'
import { evaluateTemplateGate, type HandingOut } from '~/shared/drawing/permissions/templateGate'
import { Switch } from '~/shared/ui/Switch'
import { Tooltip } from '~/shared/ui/Tooltip'
import { BackgroundRules } from './BackgroundRules'
import { ExportRules } from './ExportRules'
import { QuickPermissionsList } from './QuickPermissionsList'
import { RuleSwitch } from './RuleSwitch'
import { type OperationState, TriStateSelector } from './TriStateSelector'
import { useDesignRules } from './useDesignRules'

/**
 * Each name serves three times: for evaluateTemplateGate, as the ending of a "design_" key, and as
 * the older bare key that is cleared on a change.
 */
const handedOut: HandingOut[] = ['download', 'print', 'share']
/**
 * From the state of the selector to the stored word: "disabled" is kept as "deny" and "allowed" as
 * "allow".
 */
const written: Record<OperationState, string> = { allowed: 'allow', restricted: 'restricted', disabled: 'deny' }

/**
 * The order here is the order of the rows. Each key needs an entry in designRules, from which row
 * takes its words.
 */
const ofDesign: DesignKey[] = [
  ...(['design_animate', 'element_edit', 'design_resize', 'design_addPage'] as const),
  ...(['design_deletePage', 'design_reorderPages'] as const),
]
/**
 * These keys share the prefix "asset_", by which row recognizes them and reads their value
 * differently.
 */
const ofLibraries: DesignKey[] = ['asset_upload', 'asset_personal', 'asset_workspace', 'asset_stock_image']

/** What the people who use the template may do with the whole design. */
export function DesignRulesPanel() {
  const { t } = useTranslation('rules')
  const { rules, write } = useDesignRules()
  const row = (key: DesignKey) => {
    const { label, explanation } = designRules[key]
    const isLibrary = key.startsWith('asset_')
    // The outcome for this key with all rules of the design considered, which may be decided by
    // something other than the key itself.
    const { isAllowed } = decidingRule({ atomicKey: key, templatePermissions: rules })
    // Only a stored "allow" or "deny" can be reset. A right that is off without its own entry
    // shows no reset; switching it on stores "allow", and the reset then writes undefined to
    // return to the outcome without it.
    const isSet = rules[key] === 'allow' || rules[key] === 'deny'
    return (
      <RuleSwitch
        key={key}
        label={t(label.key, label.english)}
        explanation={t(explanation.key, explanation.english)}
        // A lock leaves libraries to the elements that it leaves open.
        value={isLibrary ? rules[key] !== 'deny' : isAllowed}
        onReset={isSet ? () => write({ [key]: undefined }) : undefined}
        onChange={(isOn) => write({ [key]: isOn ? 'allow' : 'deny' })}
        keys={[key]}
      />
    )
  }
  // Taking the lock off writes undefined and not false, so an unlocked design carries no value for
  // it. The switch is on only for exactly true.
  return (
    <>
      <InspectorSection title={t('people', 'People may…')}>
        {handedOut.map((action) => {
          // Built at run time: "download" becomes "design_download". The cast vouches for the key,
          // so a new action also needs its entry in designRules.
          const { label, explanation } = designRules[`design_${action}` as DesignKey]
          const { gate, requiresApproval } = evaluateTemplateGate(rules, action)
          // Approval is looked at first: an action that needs it shows as "restricted" whatever
          // the gate says. Otherwise the gate picks between "allowed" and "disabled".
          const state = requiresApproval ? 'restricted' : gate ? 'allowed' : 'disabled'
          const words = t(label.key, label.english)
          return (
            <div key={action} className="flex min-h-7 items-center justify-between gap-2 text-sm">
              <Tooltip text={t(explanation.key, explanation.english)}>
                <span>{words}</span>
              </Tooltip>
              <TriStateSelector
                label={words}
                value={state}
                // Older templates name the act alone, which would go on to count.
                onChange={(next) => write({ [`design_${action}`]: written[next], [action]: undefined })}
              />
            </div>
          )
        })}
        <div>{ofDesign.map(row)}</div>
        <Switch
          label={t('locked.title', 'Nothing else')}
          help={t('locked.help', 'Locks all that no rule allows')}
          value={rules.locked === true}
          onChange={(isLocked) => write({ locked: isLocked || undefined })}
        />
      </InspectorSection>
      <InspectorSection title={t('libraries', 'Where images and videos come from')}>
        <div>{ofLibraries.map(row)}</div>
      </InspectorSection>
      <ExportRules />
      <BackgroundRules />
      <QuickPermissionsList />
    </>
  )
}
