-- Kinds of conversation, each with the headings under which it is summed up. Pages know them by `slug` in other languages.
-- `words` lead to the sentences that belong under a heading where no AI does that.
create table if not exists notetaker_templates (
  id uuid primary key default gen_random_uuid(),
  slug text not null,
  name text not null,
  description text,
  industry_vertical text not null default 'general',
  therapy_type text,
  sections jsonb not null default '[]',
  sort_order int not null default 0
);
call platform_table('notetaker_templates');
create unique index if not exists notetaker_templates_once on notetaker_templates (slug);
insert into notetaker_templates (slug, name, description, industry_vertical, therapy_type, sort_order, sections) values
  ('general-meeting', 'General meeting', 'What was talked about, decided and promised', 'general', null, 10,
    '[{"heading":"Topics","words":"about|discuss|question|topic|plan"},{"heading":"Decisions","words":"decid|agree|settle|let''s|keep"},{"heading":"Next steps","words":"will|send|ask|order|write"}]'),
  ('project-review', 'Project review', 'Progress, risks and the next milestones', 'general', null, 20,
    '[{"heading":"Progress","words":"done|finished|ready|started|progress"},{"heading":"Risks","words":"risk|late|problem|missing|broken|delay"},{"heading":"Next milestones","words":"next|until|deadline|week|month"}]'),
  ('one-on-one', 'One-on-one', 'How somebody is doing, and what helps them', 'hr', null, 30,
    '[{"heading":"How it goes","words":"feel|going|good|hard|enjoy"},{"heading":"Feedback","words":"feedback|better|improve|thank"},{"heading":"Next steps","words":"will|try|next|until"}]'),
  ('sales-call', 'Sales call', 'Needs, objections, budget and the next step', 'sales', null, 40,
    '[{"heading":"Needs","words":"need|want|looking|wish|stores|asked"},{"heading":"Objections","words":"but|expensive|worr|concern|problem|competitor"},{"heading":"Budget and price","words":"price|budget|cost|percent|discount|euro|margin"},{"heading":"Next step","words":"will|send|call|meet|offer|write"}]'),
  ('job-interview', 'Job interview', 'Experience, strengths and open questions', 'hr', null, 50,
    '[{"heading":"Experience","words":"worked|years|experience|job"},{"heading":"Strengths","words":"good at|strong|enjoy|learn"},{"heading":"Open questions","words":"question|salary|start|notice"}]'),
  ('clinical-session', 'Clinical session (SOAP)', 'Subjective, objective, assessment, plan', 'medical_general', null, 60,
    '[{"heading":"Subjective","words":"feel|pain|sleep|tired|worse|better"},{"heading":"Objective","words":"measure|pressure|test|temperature|exam"},{"heading":"Assessment","words":"think|likely|diagnos|because"},{"heading":"Plan","words":"will|take|next|dose|week"}]'),
  ('therapy-session', 'Therapy session', 'Themes, interventions and homework', 'psychology', 'cbt', 70,
    '[{"heading":"Themes","words":"feel|thought|afraid|angry|family"},{"heading":"Interventions","words":"try|exercise|notice|breathe"},{"heading":"Homework","words":"until|practise|write down|next"}]'),
  ('lecture', 'Lecture', 'Key ideas, examples and what to read', 'education', null, 80,
    '[{"heading":"Key ideas","words":"means|important|because|idea|remember"},{"heading":"Examples","words":"example|imagine|such as"},{"heading":"To read","words":"read|book|chapter|article"}]')
on conflict (slug) do update set name = excluded.name, description = excluded.description, industry_vertical = excluded.industry_vertical,
  therapy_type = excluded.therapy_type, sort_order = excluded.sort_order, sections = excluded.sections;
