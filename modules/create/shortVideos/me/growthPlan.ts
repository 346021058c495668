import { text, type Text } from '~/packages/core/text'
import type { Wishes } from '~/modules/create/shortVideos/creator'
import { planWeek } from './planWeek'

type Focus = { title: Text; words: Text }
type Tips = { tips: Text[]; hashtags: string[] }

const focuses: Record<string, Focus[]> = {
  audience: [
    {
      title: text('glinto:plan.audience1', 'The first second'),
      words: text('glinto:plan.audience1Text', 'Begin every post with what can be seen, not with a greeting.'),
    },
    {
      title: text('glinto:plan.audience2', 'One question per post'),
      words: text('glinto:plan.audience2Text', 'Ask something that people can answer in three words.'),
    },
    {
      title: text('glinto:plan.audience3', 'Say it again'),
      words: text('glinto:plan.audience3Text', 'Take your best post of last month and record it again.'),
    },
    {
      title: text('glinto:plan.audience4', 'Together with others'),
      words: text('glinto:plan.audience4Text', 'Make one post with somebody whose followers should know you.'),
    },
  ],
  sales: [
    {
      title: text('glinto:plan.sales1', 'One thing, one price'),
      words: text('glinto:plan.sales1Text', 'Show a single offer and say what it costs.'),
    },
    {
      title: text('glinto:plan.sales2', 'Answer the doubt'),
      words: text('glinto:plan.sales2Text', 'Name what makes people hesitate, and show why it need not.'),
    },
    {
      title: text('glinto:plan.sales3', 'In use'),
      words: text('glinto:plan.sales3Text', 'Show your work at a customer’s, a month later.'),
    },
    {
      title: text('glinto:plan.sales4', 'The next step'),
      words: text('glinto:plan.sales4Text', 'End each post with one thing to do: write, call, come by.'),
    },
  ],
  trust: [
    {
      title: text('glinto:plan.trust1', 'Teach one step'),
      words: text('glinto:plan.trust1Text', 'Explain a single step so well that somebody can do it at home.'),
    },
    {
      title: text('glinto:plan.trust2', 'Clear up a mistake'),
      words: text('glinto:plan.trust2Text', 'Take something that many believe, and show how it really is.'),
    },
    {
      title: text('glinto:plan.trust3', 'Show your reasons'),
      words: text('glinto:plan.trust3Text', 'Say why you decided one way and not the other.'),
    },
    {
      title: text('glinto:plan.trust4', 'What others say'),
      words: text('glinto:plan.trust4Text', 'Let a customer say in their own words what changed.'),
    },
  ],
  community: [
    {
      title: text('glinto:plan.community1', 'Answer in a video'),
      words: text('glinto:plan.community1Text', 'Pick a comment and answer it with a post.'),
    },
    {
      title: text('glinto:plan.community2', 'Let them choose'),
      words: text('glinto:plan.community2Text', 'Show two ways and do what most people ask for.'),
    },
    {
      title: text('glinto:plan.community3', 'Say thanks'),
      words: text('glinto:plan.community3Text', 'Introduce somebody without whom your work would not exist.'),
    },
    {
      title: text('glinto:plan.community4', 'Open the door'),
      words: text('glinto:plan.community4Text', 'Show what is usually behind it, for one minute.'),
    },
  ],
}

const budgets: Record<string, { quickWins: Text[]; schedule: Text }> = {
  '5min': {
    quickWins: [
      text('glinto:plan.win5a', 'Record ten seconds of what you do anyway'),
      text('glinto:plan.win5b', 'Answer two comments'),
    ],
    schedule: text('glinto:plan.schedule5', 'Two posts a week, Tuesday and Friday'),
  },
  '10min': {
    quickWins: [
      text('glinto:plan.win10a', 'Record today’s idea in one take'),
      text('glinto:plan.win10b', 'Write the caption while the kettle boils'),
    ],
    schedule: text('glinto:plan.schedule10', 'Three posts a week, Monday, Wednesday and Friday'),
  },
  '30min': {
    quickWins: [
      text('glinto:plan.win30a', 'Record two posts in the same light'),
      text('glinto:plan.win30b', 'Cut the first second off both'),
    ],
    schedule: text('glinto:plan.schedule30', 'One post each workday'),
  },
  weekly: {
    quickWins: [
      text('glinto:plan.winWeeklyA', 'Put four scripts side by side before you begin'),
      text('glinto:plan.winWeeklyB', 'Record them one after another, in a different shirt each time'),
    ],
    schedule: text('glinto:plan.scheduleWeekly', 'Record on one afternoon, post on four days'),
  },
}

const trades: Record<string, Tips> = {
  ecommerce: {
    tips: [
      text('glinto:plan.ecommerce1', 'Pack a parcel on camera'),
      text('glinto:plan.ecommerce2', 'Show the size in a hand'),
    ],
    hashtags: ['#smallbusiness', '#onlineshop', '#packanorder'],
  },
  saas: {
    tips: [
      text('glinto:plan.saas1', 'Show one click that saves ten'),
      text('glinto:plan.saas2', 'Say what you left out, and why'),
    ],
    hashtags: ['#buildinpublic', '#saas', '#productivity'],
  },
  beauty: {
    tips: [
      text('glinto:plan.beauty1', 'Before and after in the same light'),
      text('glinto:plan.beauty2', 'Name what is in it'),
    ],
    hashtags: ['#beautytips', '#skincare', '#beforeandafter'],
  },
  fitness: {
    tips: [
      text('glinto:plan.fitness1', 'One exercise, three common mistakes'),
      text('glinto:plan.fitness2', 'Show a bad day, too'),
    ],
    hashtags: ['#fitnesstips', '#workout', '#homeworkout'],
  },
  food: {
    tips: [
      text('glinto:plan.food1', 'Begin with the sound'),
      text('glinto:plan.food2', 'Say where one ingredient comes from'),
    ],
    hashtags: ['#foodlover', '#homemade', '#recipe'],
  },
  coaching: {
    tips: [
      text('glinto:plan.coaching1', 'Ask the question that you ask first'),
      text('glinto:plan.coaching2', 'Talk about one change, without names'),
    ],
    hashtags: ['#coaching', '#mindset', '#growth'],
  },
  creative: {
    tips: [
      text('glinto:plan.creative1', 'Let one step run without a cut'),
      text('glinto:plan.creative2', 'Show what did not work out'),
    ],
    hashtags: ['#makersgonnamake', '#handmade', '#behindthescenes'],
  },
  local: {
    tips: [
      text('glinto:plan.local1', 'Greet a neighbor on camera'),
      text('glinto:plan.local2', 'Say when you are open'),
    ],
    hashtags: ['#shoplocal', '#supportlocal', '#smallbusiness'],
  },
}

const places: Record<string, Text[]> = {
  local: [
    text('glinto:plan.town1', 'Name your town in the first line'),
    text('glinto:plan.town2', 'Record one post a week outside'),
  ],
  country: [
    text('glinto:plan.country1', 'Follow the public holidays'),
    text('glinto:plan.country2', 'Say that you ship to the whole country'),
  ],
  world: [
    text('glinto:plan.world1', 'Add captions, as many watch without sound'),
    text('glinto:plan.world2', 'Post when your largest group is awake'),
  ],
}

/** What to do this week. It changes each Thursday, and with the profile. */
export function buildGrowthPlan(profile: Wishes, now = Date.now()) {
  const primaryGoal = profile.goals[0] ?? 'audience'
  const primaryIndustry = profile.industry[0] ?? 'local'
  const focusList = focuses[primaryGoal] ?? focuses.audience!
  const { quickWins, schedule } = budgets[profile.available_time] ?? budgets['10min']!
  const industryTips = trades[primaryIndustry] ?? trades.local!
  const town = profile.city?.replace(/\s+/g, '')
  return {
    weeklyFocus: focusList[planWeek(now) % focusList.length]!,
    quickWins,
    schedule,
    industryTips: town ? { ...industryTips, hashtags: [...industryTips.hashtags, `#${town}`] } : industryTips,
    locationTips: places[profile.location_scope ?? 'local'] ?? places.local!,
    primaryGoal,
    primaryIndustry,
  }
}
