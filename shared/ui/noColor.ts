/** What stands for no colour: a red line across. */
export const noColor =
  'bg-[linear-gradient(to_top_right,transparent_calc(50%-1.3px),var(--color-red)_calc(50%-1.3px)_calc(50%+1.3px),transparent_calc(50%+1.3px))]'
