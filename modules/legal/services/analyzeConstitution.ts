import { withoutFence } from '~/packages/core/ai/withoutFence'
import { callAI } from '~/packages/core/ai/callAI'
import { languageOfTag } from '~/packages/core/languages/formats'
import { translations } from '~/packages/core/translations'

const keys = [
  'shareClasses',
  'transferRestrictions',
  'preemptionRights',
  'dragAlongRights',
  'tagAlongRights',
  'boardApprovals',
  'esopProvisions',
  'shareIssuanceAuthority',
  'recommendations',
] as const

/** How many letters of a constitution are read. */
export const constitutionPart = 4000

/** What a company's constitution says about its shares. */
export async function analyzeConstitution(
  text: string,
  jurisdiction: string,
): Promise<Partial<Record<(typeof keys)[number], unknown>>> {
  const reply = await callAI({
    feature: 'read-constitution',
    messages: [
      {
        role: 'system',
        content: `You are a corporate law analyst. Analyze the given constitution/articles and extract key equity-relevant provisions. Return a JSON object, with its texts in the language "${languageOfTag(translations.language)}".`,
      },
      {
        role: 'user',
        content: [
          'Analyze this constitution for equity-relevant provisions:',
          text.slice(0, constitutionPart),
          `Jurisdiction: ${jurisdiction}`,
          `Return JSON with: ${keys.join(', ')}`,
        ].join('\n\n'),
      },
    ],
    max_tokens: 4000,
    temperature: 0.2,
  })
  return JSON.parse(withoutFence(reply))
}
