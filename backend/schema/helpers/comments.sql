-- What people say about records stands in the news of those whom it names or concerns, too.
create schema if not exists internal;

/* The rows of `t` are comments on records of these kinds. The news of one know it by its id, and go with it. */
create or replace procedure comments_on(t text, kinds text[]) language plpgsql as $$
begin
  execute format('create or replace trigger end_comment_news after delete on %I for each row execute function internal.end_comment_news()', t);
  call once(t || ': news of what is gone', format('delete from notifications n where related_entity_type = any (%L)
    and dedupe_key like ''comment:%%'' and not exists (select from %I c where ''comment:'' || c.id = n.dedupe_key)', kinds, t));
end $$;

create or replace function internal.end_comment_news() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from notifications
  where dedupe_key = any (array['comment:' || old.id, 'design_comment:' || old.id, 'approval comment ' || old.id]);
  return null;
end $$;
