-- What people ask for on the website. Visitors write it and never read it again; operators answer.
create table if not exists chat_leads (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  email text not null,
  message text,
  source text,
  status text default 'new'
);
call platform_table('chat_leads', log => 'enquiry');
call set_rule('chat_leads', 'select', $$(select operator_may('enquiries.view'))$$);
call set_rule('chat_leads', 'update', $$(select operator_may('enquiries.edit'))$$);
call set_rule('chat_leads', 'insert', $$status = 'new' and length(name) <= 200 and length(email) <= 320
  and coalesce(length(message), 0) <= 10000 and coalesce(length(source), 0) <= 50$$, 'anon, authenticated');
create index if not exists chat_leads_time on chat_leads (created_at desc);
