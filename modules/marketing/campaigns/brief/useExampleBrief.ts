/*
 * Supplies a made-up campaign brief with the goal that belongs to it, in the reader's language.
 * Nothing is loaded or stored: the hook looks up each sentence by its key and puts the results
 * into the shape of a CampaignBrief. Only the two channel names are fixed words that skip the
 * translation.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CampaignBrief } from './campaignBrief'

/** What a brief looks like, before somebody has one of their own. */
export function useExampleBrief(): { goal: string; brief: CampaignBrief } {
  // The second argument of each call below is the English text, which also serves where a
  // translation lacks the key.
  const { t } = useTranslation('campaignBrief')
  // The parts tell one story and have to change together: twelve shops stand in both goal and
  // objective, five glazes recur in the angle, the posts and the mails, and the rule to stop after
  // two emails fits the two entries of emailSequence. The object is new on every render, so it is
  // no stable dependency for an effect or a memo.
  return {
    goal: t('goalExample', 'Win twelve interior shops in Norway for the autumn glazes'),
    brief: {
      objective: t('example.objective', 'Twelve interior shops order a first set of the autumn glazes by October'),
      targetAudience: t('example.audience', 'Owners of interior and flower shops with one to five branches'),
      offerAngle: t('example.angle', 'Five glazes that go with the tableware they already sell'),
      suggestedChannels: ['E-mail', 'LinkedIn'],
      linkedInPostIdeas: [
        t('example.post1', 'Five glazes, one kiln. We show how the same clay comes out in five colors.'),
        t('example.post2', 'What belongs in a shop window in October? We asked three of our retailers.'),
      ],
      emailSequence: [
        {
          name: t('example.mail1', 'First email'),
          timing: t('example.day1', 'Day 1'),
          subject: t('example.subject1', 'Five glazes for your autumn window'),
          body: t(
            'example.body1',
            'The autumn glazes are ready. May I send you a test tile of each, to hold beside your shelves?',
          ),
        },
        {
          name: t('example.mail2', 'Reminder'),
          timing: t('example.day2', 'Day 5'),
          subject: t('example.subject2', 'Did the test tiles arrive?'),
          body: t(
            'example.body2',
            'Which of the five do your customers pick up first? I can bring cups in that color next week.',
          ),
        },
      ],
      dmExamples: [
        t(
          'example.message',
          'I walked past your window today. Two of our glazes would look good in it. May I send you tiles?',
        ),
      ],
      followUpRules: [
        t('example.rule1', 'Call three days after the tiles have arrived'),
        t('example.rule2', 'Stop after two emails without an answer'),
      ],
      approvalChecklist: [
        t('example.check1', 'Prices for retailers are this year’s'),
        t('example.check2', 'The images may be used'),
        t('example.check3', 'Everybody on the list has agreed to email'),
      ],
    },
  }
}
