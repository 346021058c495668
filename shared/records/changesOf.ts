const isMissing = (value: unknown) => value === null || value === undefined
const isSaid = (value: unknown) => Boolean(value) && !(Array.isArray(value) && value.length === 0)

/**
 * The fields that differ from what they were when somebody began. What the form proposed, and the `stored` row lacks, is one of
 * them: people have seen it there and left it.
 */
export const changesOf = <Fields extends object>(fields: Fields, before: Fields, stored?: object): Partial<Fields> =>
  Object.fromEntries(
    Object.entries(fields).filter(
      ([name, value]) =>
        JSON.stringify(value) !== JSON.stringify(before[name as keyof Fields]) ||
        (stored && name in stored && isMissing(Reflect.get(stored, name)) && isSaid(value)),
    ),
  ) as Partial<Fields>
