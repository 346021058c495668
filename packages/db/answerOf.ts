type Reading = (...values: never[]) => unknown

/** What a query brings: `AnswerOf<typeof billQuery>`. Null stands for a record that is not there, and is left out. */
export type AnswerOf<Query extends (...values: never[]) => { queryFn?: unknown }> = NonNullable<
  Awaited<ReturnType<Extract<ReturnType<Query>['queryFn'], Reading>>>
>
