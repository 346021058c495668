-- Who wanted the report on savings. They write it through `submit-signup`, and operators read it.
create table if not exists roi_signups (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  email text not null,
  company text,
  source text,
  status text not null default 'new'
);
call platform_table('roi_signups', log => 'enquiry');
call set_rule('roi_signups', 'select', $$(select operator_may('enquiries.view'))$$);
call set_rule('roi_signups', 'update', $$(select operator_may('enquiries.edit'))$$);
call set_rule('roi_signups', 'insert', 'false');
create index if not exists roi_signups_time on roi_signups (created_at desc);

/* Operators who want to hear of what comes in by the website hear of readers, too. */
create or replace function tell_of_reader() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.tell_operators('enterprise_leads', format('%s reads the report on savings', new.name),
    new.company, '/super-admin/demo-leads?of=roi_signups');
  return null;
end $$;
create or replace trigger tell_of_reader after insert on roi_signups for each row execute function tell_of_reader();
