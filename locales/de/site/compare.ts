/**
 * Holds the German texts that present kinds of software and compare them with other ways of
 * working. Under categories, each kind has names, a tagline, a description, four features and two
 * questions with answers; crm alone adds uniqueIntro. Under competitors, each alternative says
 * whom it fits and lists three differences, where `there` describes the alternative and `here`
 * this product. Lists are objects with the keys 0, 1, 2 and so on, so a text belongs to its
 * number: swapping two entries changes which text a number gives. The hyphenated keys are
 * identifiers and stay untranslated.
 */
export default {
  data: {
    categories: {
      crm: {
        name: 'CRM',
        displayName: 'CRM-Software',
        tagline: 'Kunden, mit allem, was war',
        description:
          'Ein CRM weiß, wer Ihre Kunden sind, worüber Sie gesprochen haben und was Sie als Nächstes verkaufen könnten.',
        uniqueIntro:
          'Das meiste, was ein CRM wissen will, steht schon in Ihren E-Mails, Kalendern und Rechnungen. Hier bleibt es dort.',
        features: {
          0: 'Verkäufe auf einer Tafel, mit ihrem Wert',
          1: 'E-Mails, Anrufe und Treffen in einem Verlauf',
          2: 'Angebote und Rechnungen direkt aus dem Verkauf',
          3: 'Anfragen, die in Ihrer E-Mail gefunden werden',
        },
        faq: {
          0: {
            q: 'Kann ich meine Kunden mitbringen?',
            a: 'Ja. Importieren Sie eine Datei, und sehen Sie vorher, was übernommen werden kann.',
          },
          1: { q: 'Wer sieht die Verkäufe?', a: 'Alle, denen Sie das Recht geben, Kunden zu sehen.' },
        },
      },
      erp: {
        name: 'ERP',
        displayName: 'ERP-Software',
        tagline: 'Jede Ware einmal gezählt',
        description: 'Ein ERP verbindet Aufträge, Einkauf, Lager und Produktion, damit alle dieselben Waren zählen.',
        features: {
          0: 'Aufträge und Bestellungen',
          1: 'Lager mit Chargen und Kosten',
          2: 'Rezepturen für das, was Sie herstellen',
          3: 'Rechnungen aus dem, was versandt wurde',
        },
        faq: {
          0: {
            q: 'Brauche ich alles auf einmal?',
            a: 'Nein. Beginnen Sie mit Aufträgen, und schalten Sie Lager oder Produktion später ein.',
          },
          1: { q: 'Nutzt der Webshop dasselbe Lager?', a: 'Ja, und die Kasse auch.' },
        },
      },
      helpdesk: {
        name: 'Kundenservice',
        displayName: 'Software für Kundenservice',
        tagline: 'Keine Frage geht verloren',
        description: 'Software für Kundenservice sammelt, was Kunden fragen, und zeigt, wer antwortet.',
        features: {
          0: 'E-Mail, Chat und Formulare in einer Liste',
          1: 'Was der Kunde gekauft hat, neben der Frage',
          2: 'Ein Bot, der an Menschen übergibt',
          3: 'Antworten, die als Artikel bleiben',
        },
        faq: {
          0: {
            q: 'Können Kunden weiter E-Mails schreiben?',
            a: 'Ja. Sie merken nichts davon und bekommen ihre Antwort per E-Mail.',
          },
          1: {
            q: 'Erfindet der Bot etwas?',
            a: 'Er antwortet aus dem, was Sie aufgeschrieben haben, und übergibt, wo dort nichts steht.',
          },
        },
      },
      pos: {
        name: 'Kasse',
        displayName: 'Kassensoftware',
        tagline: 'Theke, Küche und Lager sind sich einig',
        description: 'Eine Kasse erfasst, was Sie verkaufen, und sagt es Küche, Lager und Buchhaltung.',
        features: {
          0: 'Verkauft auch ohne Verbindung',
          1: 'Tische, Küche und Online-Bestellungen',
          2: 'Das Lager zählt sich selbst',
          3: 'Die Buchhaltung kennt jeden Kassenabschluss',
        },
        faq: {
          0: {
            q: 'Was brauche ich dafür?',
            a: 'Ein Tablet oder einen Computer mit Browser. Karten nehmen Sie an Ihrem eigenen Terminal an.',
          },
          1: {
            q: 'Was, wenn die Verbindung weg ist?',
            a: 'Barverkäufe gehen weiter und kommen an, sobald sie wieder da ist.',
          },
        },
      },
      marketing: {
        name: 'Marketing',
        displayName: 'Marketing-Software',
        tagline: 'Sagen Sie es denen, für die es ist',
        description: 'Marketing-Software sendet E-Mails, Beiträge und Anzeigen und zeigt, was sie gebracht haben.',
        features: {
          0: 'Listen, die Bedingungen folgen',
          1: 'Newsletter in Ihrem eigenen Stil',
          2: 'Beiträge und Anzeigen aus einem Plan',
          3: 'Ergebnisse bis zum Verkauf',
        },
        faq: {
          0: {
            q: 'Wer bekommt meine E-Mails?',
            a: 'Nur Menschen, die sie wollen. Wer sich abmeldet, wird überall ausgelassen.',
          },
          1: { q: 'Brauche ich einen Designer?', a: 'Vorlagen kommen mit Ihrem Logo, Ihren Farben und Schriften.' },
        },
      },
      'design-software': {
        name: 'Design',
        displayName: 'Design-Software',
        tagline: 'Ihr Stil, egal wer es macht',
        description:
          'Mit Design-Software entstehen Plakate, Beiträge, Folien und Etiketten, für Menschen, die zeichnen, und für alle anderen.',
        features: {
          0: 'Farben und Schriften der Marke in jedem Editor',
          1: 'Vorlagen mit Regeln',
          2: 'Mehrere Menschen auf einer Seite',
          3: 'Formate für Druck und Bildschirm aus einem Entwurf',
        },
        faq: {
          0: {
            q: 'Kann ich meine alten Dateien öffnen?',
            a: 'PDF, SVG, PowerPoint und PSD kommen mit Texten und Ebenen herein.',
          },
          1: {
            q: 'Können Kollegen eine Vorlage kaputt machen?',
            a: 'Nein. Sie bestimmen, was sich darin ändern lässt.',
          },
        },
      },
      'knowledge-base': {
        name: 'Wissen',
        displayName: 'Software für Wissen im Team',
        tagline: 'Was einer weiß, finden alle',
        description: 'Eine Wissensdatenbank bewahrt auf, wie etwas geht, und findet es wieder.',
        features: {
          0: 'Ein Wiki mit Tabellen und Dateien',
          1: 'Antworten, die ihre Quelle nennen',
          2: 'Rechte für jede Seite',
          3: 'Import aus einem anderen Wiki',
        },
        faq: {
          0: {
            q: 'Wer darf eine Seite lesen?',
            a: 'Wen Sie auswählen. Antworten nutzen nie eine Seite, die jemand nicht öffnen darf.',
          },
          1: { q: 'Können auch Kunden darin lesen?', a: 'Ja, in den Teilen, die Sie für alle öffnen.' },
        },
      },
      automation: {
        name: 'Automatisierung',
        displayName: 'Software für Automatisierung',
        tagline: 'Wenn das passiert, dann tu jenes',
        description:
          'Automatisierung erledigt, was Menschen sonst jedes Mal von Hand tun, etwa nach einem Verkauf eine Datei senden.',
        features: {
          0: 'Beginnt mit dem, was in Ihrer Firma passiert',
          1: 'Bedingungen und Wartezeiten',
          2: 'Freigaben unterwegs',
          3: 'Ein Protokoll jedes Laufs',
        },
        faq: {
          0: { q: 'Muss ich programmieren?', a: 'Nein. Sie wählen Schritte aus einer Liste oder beschreiben sie.' },
          1: { q: 'Was, wenn ein Schritt scheitert?', a: 'Der Lauf sagt, wo er stehen blieb und warum.' },
        },
      },
      invoicing: {
        name: 'Rechnungen',
        displayName: 'Rechnungssoftware',
        tagline: 'Einmal geschrieben, früher bezahlt',
        description: 'Rechnungssoftware schreibt und sendet Rechnungen und weiß, welche bezahlt sind.',
        features: {
          0: 'Rechnungen aus Angeboten und Aufträgen',
          1: 'Mahnungen mit einem Klick',
          2: 'Zahlung per Karte oder Bank',
          3: 'Zahlungen, die auf Ihrem Konto gefunden werden',
        },
        faq: {
          0: { q: 'Kann ich meine Nummern behalten?', a: 'Ja. Sagen Sie, welche Nummer als Nächstes kommt.' },
          1: { q: 'Was bekommt mein Kunde?', a: 'Eine Seite mit der Rechnung, einen Weg zu zahlen und ein PDF.' },
        },
      },
      accounting: {
        name: 'Buchhaltung',
        displayName: 'Buchhaltungssoftware',
        tagline: 'Bücher, die der Arbeit folgen',
        description: 'Buchhaltungssoftware führt Hauptbuch, Bank und Steuern einer Firma.',
        features: {
          0: 'Buchungen aus jedem Beleg',
          1: 'Bankbuchungen, die ihre Rechnung finden',
          2: 'Steuerberichte nach Region',
          3: 'Budgets neben den echten Zahlen',
        },
        faq: {
          0: {
            q: 'Kann meine Steuerberaterin dort arbeiten?',
            a: 'Ja. Laden Sie sie mit den Rechten ein, die sie braucht.',
          },
          1: { q: 'Kann ich mitten im Jahr beginnen?', a: 'Ja, mit Ihren Anfangssalden.' },
        },
      },
      'project-management': {
        name: 'Projekte',
        displayName: 'Software für Projekte',
        tagline: 'Was als Nächstes kommt, und wer es tut',
        description: 'Software für Projekte zeigt, was zu tun ist, von wem und bis wann.',
        features: {
          0: 'Listen, Tafeln und Zeitleisten',
          1: 'Aufgaben neben ihrem Kunden',
          2: 'Ziele für das Quartal',
          3: 'Stunden, die auf die Rechnung kommen',
        },
        faq: {
          0: {
            q: 'Kann ich jemanden zu einem einzigen Projekt einladen?',
            a: 'Ja. Private Projekte öffnen sich nur für die, die Sie nennen.',
          },
          1: { q: 'Muss ich alle Ansichten nutzen?', a: 'Nein. Jeder wählt die eigene.' },
        },
      },
      hr: {
        name: 'Personal',
        displayName: 'Personalsoftware',
        tagline: 'Mehr Zeit für die Menschen',
        description: 'Personalsoftware führt Akten, Urlaub und Gehalt und gibt jedem das Eigene.',
        features: {
          0: 'Akten, die wenige öffnen dürfen',
          1: 'Urlaub nach den Regeln des Landes',
          2: 'Lohnläufe mit ihren Buchungen',
          3: 'Einstellen bis zum ersten Tag',
        },
        faq: {
          0: {
            q: 'Wer sieht, was jemand verdient?',
            a: 'Die Person selbst und alle, die sich um das Personal kümmern.',
          },
          1: { q: 'Kann man Urlaub am Handy beantragen?', a: 'Ja, und Vorgesetzte antworten auch dort.' },
        },
      },
      esignature: {
        name: 'E-Signatur',
        displayName: 'Software für E-Signaturen',
        tagline: 'Vereinbart, unterschrieben, wiedergefunden',
        description:
          'Mit Software für E-Signaturen werden Vereinbarungen im Browser unterschrieben, und sie weist es nach.',
        features: {
          0: 'Unterschreiben auf jedem Handy',
          1: 'Eine feste Reihenfolge, mit Erinnerungen',
          2: 'Vorlagen, aus Ihren Daten ausgefüllt',
          3: 'Ein versiegeltes Exemplar für alle',
        },
        faq: {
          0: { q: 'Brauchen die anderen ein Konto?', a: 'Nein. Sie öffnen den Link in ihrer E-Mail.' },
          1: { q: 'Kann jemand ablehnen?', a: 'Ja, und Sie lesen, warum.' },
        },
      },
      'website-builder': {
        name: 'Websites',
        displayName: 'Website-Baukästen',
        tagline: 'Online, und im Takt mit dem Laden',
        description: 'Ein Website-Baukasten macht Seiten ohne Programmieren und stellt sie ins Netz.',
        features: {
          0: 'Blöcke in Ihrem eigenen Stil',
          1: 'Ein Shop mit Ihrem echten Bestand',
          2: 'Formulare, die Ihre Listen füllen',
          3: 'Ihre eigene Domain',
        },
        faq: {
          0: { q: 'Kann ich meine Domain nutzen?', a: 'Ja, oder Sie kaufen hier eine.' },
          1: {
            q: 'Was sehen Besucher, während ich bearbeite?',
            a: 'Die Seite, wie Sie sie zuletzt veröffentlicht haben.',
          },
        },
      },
      'chat-meetings': {
        name: 'Chat und Meetings',
        displayName: 'Team-Chat und Meetings',
        tagline: 'Reden neben der Arbeit',
        description:
          'Mit Team-Chat und Meetings sprechen Menschen sofort miteinander und finden später, was gesagt wurde.',
        features: {
          0: 'Kanäle und Threads',
          1: 'Anrufe aus dem Browser',
          2: 'Notizen mit dem, was versprochen wurde',
          3: 'Gäste ohne Konto',
        },
        faq: {
          0: { q: 'Können Kunden an einem Anruf teilnehmen?', a: 'Ja, über einen Link und ohne Konto.' },
          1: { q: 'Wird alles aufgezeichnet?', a: 'Nein. Nur wenn jemand es startet, und dann sehen es alle.' },
        },
      },
      'pdf-tools': {
        name: 'PDF-Werkzeuge',
        displayName: 'PDF-Werkzeuge',
        tagline: 'Öffnen, ändern, unterschreiben, fertig',
        description: 'PDF-Werkzeuge ändern Dokumente, die eigentlich fertig sein sollten.',
        features: {
          0: 'Texte, die Texte bleiben',
          1: 'Ihre Marke in einem alten Dokument',
          2: 'Unterschriften im Browser',
          3: 'Viele Briefe aus einer Tabelle',
        },
        faq: {
          0: { q: 'Wohin gehen meine Dateien?', a: 'In Ihren eigenen Arbeitsbereich, und sonst nirgendwohin.' },
          1: {
            q: 'Sieht ein geändertes PDF noch gleich aus?',
            a: 'Schriften aus der Datei werden verwendet, wo es möglich ist. Sie sehen die Seite, bevor Sie sie speichern.',
          },
        },
      },
    },
    competitors: {
      'stand-alone-crm': {
        name: 'Eigenständiges CRM',
        description: 'Ein Programm nur für den Verkauf, neben E-Mail, Rechnungen und Kalender.',
        fits: 'Sie haben ein großes Verkaufsteam mit eigenen Abläufen und Menschen, die das Programm betreuen.',
        differences: {
          0: {
            subject: 'Rechnungen',
            there: 'In einem anderen Programm, über eine Verbindung',
            here: 'Direkt aus dem Verkauf',
          },
          1: { subject: 'E-Mail', there: 'Von einer Erweiterung dorthin kopiert', here: 'Von selbst im Verlauf' },
          2: {
            subject: 'Kundenservice',
            there: 'Nur für das eigene Team sichtbar',
            here: 'Tickets stehen neben dem Verkauf',
          },
        },
      },
      'contact-spreadsheet': {
        name: 'Kontakttabelle',
        description: 'Eine Tabelle mit Namen, Adressen und einer Spalte für Notizen.',
        fits: 'Sie sind allein und kennen jeden Ihrer Kunden.',
        differences: {
          0: {
            subject: 'Verlauf',
            there: 'Was jemand zu notieren dachte',
            here: 'E-Mails, Anrufe und Rechnungen nach Datum',
          },
          1: {
            subject: 'Zusammenarbeit',
            there: 'Wer zuletzt speichert, gewinnt',
            here: 'Alle sehen Änderungen sofort',
          },
          2: { subject: 'Nachfassen', there: 'In Ihrem Kopf', here: 'Als Aufgaben mit Datum' },
        },
      },
      'legacy-erp-suite': {
        name: 'Klassische ERP-Suite',
        description: 'Ein großes System, von Beratern eingerichtet, für Firmen mit einer Abteilung je Schritt.',
        fits: 'Sie betreiben mehrere Fabriken, mit Regeln, denen nur ein eigenes System folgen kann.',
        differences: {
          0: { subject: 'Start', there: 'Ein Projekt mit Beratern', here: 'Artikel importieren und beginnen' },
          1: { subject: 'Änderungen', there: 'Beim Partner bestellt', here: 'In den Einstellungen gemacht' },
          2: { subject: 'Menschen', there: 'Wenige geschulte Nutzer', here: 'Alle, so weit Sie es erlauben' },
        },
      },
      'stock-spreadsheet': {
        name: 'Lagertabelle',
        description: 'Eine Tabelle, die sagt, wie viel da ist, solange alle sie pflegen.',
        fits: 'Sie haben wenige Artikel und eine Person, die sie aus dem Regal nimmt.',
        differences: {
          0: { subject: 'Verkäufe', there: 'Von Hand abgezogen', here: 'Mit jedem Verkauf abgezogen' },
          1: {
            subject: 'Bestellungen',
            there: 'Geschrieben, wenn etwas fehlt',
            here: 'Vorgeschlagen, bevor es ausgeht',
          },
          2: { subject: 'Kosten', there: 'Geschätzt', here: 'Für jede Lieferung bekannt' },
        },
      },
      'shared-inbox': {
        name: 'Gemeinsames Postfach',
        description: 'Ein Postfach, das mehrere Menschen mit demselben Passwort öffnen.',
        fits: 'Zwei Menschen beantworten wenige Nachrichten am Tag und sitzen nebeneinander.',
        differences: {
          0: {
            subject: 'Wer antwortet',
            there: 'Wer es zuerst öffnet, manchmal zwei',
            here: 'Eine Person, für alle sichtbar',
          },
          1: { subject: 'Alte Fragen', there: 'Durch Suchen gefunden', here: 'Im Verlauf des Kunden' },
          2: {
            subject: 'Späte Antworten',
            there: 'Bemerkt, wenn sich jemand beschwert',
            here: 'Markiert, bevor sie zu spät sind',
          },
        },
      },
      'stand-alone-helpdesk': {
        name: 'Eigenständiger Helpdesk',
        description: 'Ein Programm nur für den Kundenservice, bezahlt für jede Person, die antwortet.',
        fits: 'Sie führen ein großes Serviceteam im Schichtbetrieb, mit Zielen für jede Minute.',
        differences: {
          0: { subject: 'Bestellungen und Rechnungen', there: 'Woanders nachgeschlagen', here: 'Neben der Frage' },
          1: {
            subject: 'Kollegen',
            there: 'Brauchen eine Lizenz, um zu helfen',
            here: 'Helfen von dort, wo sie sind',
          },
          2: { subject: 'Erstattungen', there: 'Per E-Mail erbeten', here: 'Aus der Bestellung gemacht' },
        },
      },
      'cash-register': {
        name: 'Registrierkasse',
        description: 'Eine Maschine mit Tasten, Lade und Papierrolle.',
        fits: 'Sie verkaufen eine Handvoll Dinge gegen Bargeld und zählen abends nach.',
        differences: {
          0: { subject: 'Preise', there: 'An der Maschine geändert', here: 'Einmal geändert, für alle Kassen' },
          1: { subject: 'Zahlen', there: 'Ein Papierstreifen', here: 'Nach Stunde, Artikel und Person' },
          2: { subject: 'Buchhaltung', there: 'Vom Streifen abgetippt', here: 'Beim Kassenabschluss geschrieben' },
        },
      },
      'tablet-till-app': {
        name: 'Kassen-App fürs Tablet',
        description: 'Eine App zum Verkaufen, mit Berichten in einem eigenen Konto.',
        fits: 'Sie haben einen Laden, und jemand anders führt Bücher und Lager.',
        differences: {
          0: { subject: 'Lager', there: 'Nur das des Ladens', here: 'Dasselbe wie im Webshop' },
          1: { subject: 'Kunden', there: 'Punkte in der App', here: 'Die Kunden der ganzen Firma' },
          2: { subject: 'Mitarbeiter', there: 'Noch eine Liste', here: 'Schichten und Stunden erreichen den Lohn' },
        },
      },
      'newsletter-only-tool': {
        name: 'Reines Newsletter-Werkzeug',
        description: 'Ein Dienst, der E-Mails an eine Liste sendet, die Sie jedes Mal mitbringen.',
        fits: 'Sie schreiben einmal im Monat an Leser, die keine Kunden sind.',
        differences: {
          0: { subject: 'Listen', there: 'Exportiert und importiert', here: 'Ihre Kunden, wie sie heute sind' },
          1: { subject: 'Ergebnisse', there: 'Geöffnet und geklickt', here: 'Geantwortet und gekauft' },
          2: { subject: 'Bilder', there: 'Noch einmal hochgeladen', here: 'Aus Ihren eigenen Dateien' },
        },
      },
      'stand-alone-marketing-suite': {
        name: 'Eigenständige Marketing-Suite',
        description: 'Ein großes Programm für Kampagnen, mit einer Kopie Ihrer Kunden.',
        fits: 'Ein Team arbeitet nur an Kampagnen, in vielen Ländern.',
        differences: {
          0: {
            subject: 'Kunden',
            there: 'Eine Kopie, die gepflegt werden muss',
            here: 'Dieselben, die der Verkauf sieht',
          },
          1: { subject: 'Entwürfe', there: 'Woanders gemacht', here: 'Hier gemacht, mit Ihrer Marke' },
          2: { subject: 'Budget', there: 'In jedem Netzwerk gesetzt', here: 'An einem Ort verteilt und begrenzt' },
        },
      },
      'online-template-editor': {
        name: 'Online-Editor mit Vorlagen',
        description: 'Eine Website mit vielen Vorlagen, die auch andere nutzen.',
        fits: 'Sie brauchen ab und zu eine Karte und haben keine Marke, der Sie folgen.',
        differences: {
          0: { subject: 'Aussehen', there: 'Das der Vorlage', here: 'Das Ihrer Marke' },
          1: { subject: 'Preise und Namen', there: 'Getippt', here: 'Aus Ihren Listen gefüllt' },
          2: { subject: 'Dateien', there: 'Heruntergeladen und verschickt', here: 'In der Bibliothek des Teams' },
        },
      },
      'desktop-design-program': {
        name: 'Design-Programm für den Computer',
        description: 'Ein Programm für Profis, auf ihren Computern installiert.',
        fits: 'Sie zeichnen den ganzen Tag für den Druck und brauchen jedes Werkzeug, das es gibt.',
        differences: {
          0: { subject: 'Kollegen', there: 'Bitten um jede Änderung', here: 'Ändern, was sie dürfen' },
          1: { subject: 'Versionen', there: 'Dateien mit langen Namen', here: 'Eine Datei mit ihrem Verlauf' },
          2: { subject: 'Rückmeldungen', there: 'Per E-Mail', here: 'Neben der Stelle, die gemeint ist' },
        },
      },
      'shared-document-folder': {
        name: 'Gemeinsamer Dokumentenordner',
        description: 'Dokumente in Ordnern, benannt von denen, die sie schrieben.',
        fits: 'Sie haben wenige Dokumente und eine Person, die Ordnung hält.',
        differences: {
          0: { subject: 'Finden', there: 'Über den Namen einer Datei', here: 'Mit einer Frage' },
          1: { subject: 'Alte Texte', there: 'Neben den neuen', here: 'Im Verlauf der Seite' },
          2: { subject: 'Links', there: 'Brechen, wenn eine Datei umzieht', here: 'Folgen der Seite' },
        },
      },
      'stand-alone-wiki': {
        name: 'Eigenständiges Wiki',
        description: 'Ein Wiki in einem eigenen Konto, fern von der Arbeit, die es beschreibt.',
        fits: 'Ein Redaktionsteam pflegt ein großes Handbuch.',
        differences: {
          0: { subject: 'Rechte', there: 'Ein zweites Mal gepflegt', here: 'Die Ihres Teams' },
          1: { subject: 'Kunden und Projekte', there: 'Genannt', here: 'Verlinkt, mit dem, was sie heute sind' },
          2: { subject: 'Fragen', there: 'Im Chat gestellt', here: 'Dort aus dem Wiki beantwortet' },
        },
      },
      'connector-service': {
        name: 'Verbindungsdienst',
        description: 'Ein Dienst, der Daten von einem Programm ins nächste trägt.',
        fits: 'Sie nutzen viele Programme, die Sie behalten möchten.',
        differences: {
          0: { subject: 'Verbindungen', there: 'Eine für jedes Programm', here: 'Keine innerhalb von Zorvex' },
          1: { subject: 'Preis', there: 'Nach Anzahl der Schritte', here: 'Teil Ihres Arbeitsbereichs' },
          2: { subject: 'Fehler', there: 'Zwischen zwei Programmen', here: 'In einem Protokoll' },
        },
      },
      'home-made-scripts': {
        name: 'Selbst geschriebene Skripte',
        description: 'Kleine Programme, die jemand geschrieben hat und die irgendwo laufen.',
        fits: 'Sie haben Menschen, die sie schreiben und die bleiben.',
        differences: {
          0: { subject: 'Änderungen', there: 'Von denen, die sie schrieben', here: 'Von denen, die sie brauchen' },
          1: { subject: 'Passwörter', there: 'Im Skript', here: 'Getrennt aufbewahrt' },
          2: { subject: 'Ausfälle', there: 'Später bemerkt', here: 'Sofort gemeldet' },
        },
      },
      'spreadsheet-invoicing': {
        name: 'Rechnungen aus der Tabelle',
        description: 'Die Rechnung vom letzten Monat, unter einem anderen Namen gespeichert.',
        fits: 'Sie schreiben eine oder zwei Rechnungen im Monat, an dieselben Menschen.',
        differences: {
          0: { subject: 'Nummern', there: 'Von Hand gezählt', here: 'Der Reihe nach vergeben, keine doppelt' },
          1: { subject: 'Zahlungen', there: 'Bei der Bank nachgesehen', here: 'Der Rechnung zugeordnet' },
          2: { subject: 'Umsatzsteuer', there: 'Am Ende zusammengerechnet', here: 'Für jeden Tag bekannt' },
        },
      },
      'online-invoice-generator': {
        name: 'Online-Rechnungsgenerator',
        description: 'Ein Formular auf einer Website, das ein PDF zurückgibt.',
        fits: 'Sie brauchen heute eine einzige Rechnung.',
        differences: {
          0: { subject: 'Kunden', there: 'Jedes Mal getippt', here: 'Aus Ihrer Liste gewählt' },
          1: {
            subject: 'Mahnungen',
            there: 'Daran denken Sie selbst',
            here: 'Vorgeschlagen, wenn eine überfällig ist',
          },
          2: { subject: 'Buchhaltung', there: 'Noch einmal getippt', here: 'Schreibt sich von selbst' },
        },
      },
      'desktop-accounting-program': {
        name: 'Buchhaltungsprogramm für den Computer',
        description: 'Ein Programm auf dem Computer der Person, die die Bücher führt.',
        fits: 'Eine Person macht alles, und niemand sonst braucht die Zahlen.',
        differences: {
          0: { subject: 'Belege', there: 'In einem Ordner', here: 'Bei ihrer Buchung' },
          1: {
            subject: 'Zahlen',
            there: 'Wenn jemand sie schickt',
            here: 'Die von heute, für alle, die sie sehen dürfen',
          },
          2: { subject: 'Verkäufe und Löhne', there: 'Getippt oder importiert', here: 'Von selbst gebucht' },
        },
      },
      'bookkeeping-spreadsheet': {
        name: 'Buchhaltung in der Tabelle',
        description: 'Einnahmen und Ausgaben in einer Tabelle, bis der Steuerberater mehr will.',
        fits: 'Ihre Firma hat wenige Zahlungen und keine Angestellten.',
        differences: {
          0: {
            subject: 'Fehler',
            there: 'Am Jahresende gefunden',
            here: 'Abgelehnt, wenn eine Buchung nicht aufgeht',
          },
          1: { subject: 'Änderungen', there: 'Hinterlassen keine Spur', here: 'Sind eigene Buchungen' },
          2: { subject: 'Berichte', there: 'Von Ihnen gebaut', here: 'Fertig für jeden Zeitraum' },
        },
      },
      'stand-alone-task-board': {
        name: 'Eigenständige Aufgabentafel',
        description: 'Karten in Spalten, auf einer eigenen Website.',
        fits: 'Ein kleines Team arbeitet an einer Sache, ohne Kunden.',
        differences: {
          0: { subject: 'Dateien', there: 'An jede Karte hochgeladen', here: 'Aus der Bibliothek verlinkt' },
          1: { subject: 'Kunden', there: 'Ein Name auf einer Karte', here: 'Mit ihren E-Mails und Bestellungen' },
          2: { subject: 'Stunden', there: 'In einem anderen Programm', here: 'An der Aufgabe' },
        },
      },
      'task-spreadsheet': {
        name: 'Aufgabentabelle',
        description: 'Eine Tabelle mit Aufgaben, Namen und Farben.',
        fits: 'Sie planen eine einzelne Veranstaltung mit wenigen Menschen.',
        differences: {
          0: { subject: 'Neues', there: 'Fragen oder nachsehen', here: 'Gemeldet, wenn etwas Ihres ist' },
          1: {
            subject: 'Reihenfolge',
            there: 'Sortiert von der Person, die zuletzt da war',
            here: 'Nach Tag und Dringlichkeit',
          },
          2: { subject: 'Erledigt', there: 'Eine Farbe', here: 'Ein Schritt, dem andere folgen können' },
        },
      },
      'stand-alone-hr-system': {
        name: 'Eigenständiges Personalsystem',
        description: 'Ein Programm für Personal, mit einer Liste von Menschen neben der der Firma.',
        fits: 'Eine große Personalabteilung arbeitet in vielen Ländern.',
        differences: {
          0: { subject: 'Konten', there: 'Ein zweites Mal angelegt', here: 'Enden mit dem letzten Tag' },
          1: { subject: 'Gehalt', there: 'An die Buchhaltung geschickt', here: 'In die Bücher gebucht' },
          2: { subject: 'Urlaub', there: 'Im eigenen Kalender', here: 'Im Kalender des Teams' },
        },
      },
      'staff-spreadsheet': {
        name: 'Personaltabelle',
        description: 'Eine Tabelle mit Namen, Gehältern und freien Tagen.',
        fits: 'Sie beschäftigen eine oder zwei Personen.',
        differences: {
          0: {
            subject: 'Vertrauliches',
            there: 'Offen für alle, die die Datei finden',
            here: 'Offen für die, die es sehen dürfen',
          },
          1: { subject: 'Freie Tage', there: 'Von Hand gezählt', here: 'Nach den Regeln gezählt' },
          2: { subject: 'Verträge', there: 'In einer Schublade', here: 'Bei der Person, unterschrieben' },
        },
      },
      'stand-alone-signing-service': {
        name: 'Eigenständiger Signaturdienst',
        description: 'Ein Dienst, zu dem Sie jedes Dokument hochladen und von dem Sie es zurückbekommen.',
        fits: 'Sie brauchen Unterschriften einer besonderen Rechtsform.',
        differences: {
          0: { subject: 'Dokumente', there: 'Jedes Mal hochgeladen', here: 'Hier geschrieben und ausgefüllt' },
          1: {
            subject: 'Nach der Unterschrift',
            there: 'Heruntergeladen und abgelegt',
            here: 'Beim Verkauf oder bei der Person',
          },
          2: { subject: 'Preis', there: 'Nach Dokument oder Person', here: 'Teil Ihres Arbeitsbereichs' },
        },
      },
      'print-sign-and-scan': {
        name: 'Drucken, unterschreiben, scannen',
        description: 'Papier, ein Stift und ein Scanner.',
        fits: 'Das Gesetz verlangt Tinte.',
        differences: {
          0: { subject: 'Zeit', there: 'Bis alle an einem Drucker waren', here: 'Bis alle hingesehen haben' },
          1: { subject: 'Nachweis', there: 'Das Bild einer Unterschrift', here: 'Wer was wann unterschrieben hat' },
          2: { subject: 'Fehlende Seiten', there: 'Später bemerkt', here: 'Nicht möglich' },
        },
      },
      'stand-alone-site-builder': {
        name: 'Eigenständiger Website-Baukasten',
        description: 'Ein Dienst für Websites, mit kleinem Shop und einer Besucherliste.',
        fits: 'Ihre Website ist alles, was Sie online betreiben.',
        differences: {
          0: { subject: 'Produkte', there: 'Ein zweites Mal gepflegt', here: 'Aus Ihrem Katalog' },
          1: { subject: 'Nachrichten', there: 'Kommen als E-Mail', here: 'Kommen als Kunden und Tickets' },
          2: { subject: 'Aussehen', there: 'Noch einmal eingestellt', here: 'Das Ihrer Marke' },
        },
      },
      'self-hosted-blog-system': {
        name: 'Blogsystem auf eigenem Server',
        description: 'Ein Programm auf einem eigenen Server, mit Erweiterungen vieler Hersteller.',
        fits: 'Sie haben jemanden, der Server und Erweiterungen aktuell hält.',
        differences: {
          0: { subject: 'Updates', there: 'Installieren Sie selbst', here: 'Erledigt' },
          1: {
            subject: 'Erweiterungen',
            there: 'Jede mit eigenen Fehlern',
            here: 'Für Shop und Formulare nicht nötig',
          },
          2: {
            subject: 'Sicherheit',
            there: 'So gut wie die älteste Erweiterung',
            here: 'Veröffentlichte Seiten führen kein Programm aus',
          },
        },
      },
      'stand-alone-team-chat': {
        name: 'Eigenständiger Team-Chat',
        description: 'Ein Chat neben allen anderen Programmen, voller Links zu ihnen.',
        fits: 'Ihr Team lebt im Chat und mag seine Erweiterungen.',
        differences: {
          0: { subject: 'Aufgaben', there: 'Zwischen Nachrichten verloren', here: 'Aus einer Nachricht gemacht' },
          1: { subject: 'Dateien', there: 'Noch einmal hochgeladen', here: 'Die der Bibliothek' },
          2: { subject: 'Meetings', there: 'Ein anderes Programm', here: 'Ein Klick aus dem Chat' },
        },
      },
      'group-messenger': {
        name: 'Gruppen-Messenger',
        description: 'Die App, die ohnehin alle auf dem Handy haben.',
        fits: 'Sie sind eine Handvoll Menschen, die sich auch privat treffen.',
        differences: {
          0: { subject: 'Wer geht', there: 'Nimmt die Nachrichten mit', here: 'Verliert den Zugang am selben Tag' },
          1: { subject: 'Abende', there: 'Arbeit und Privates in einer Liste', here: 'Ruhe, wenn Sie es sagen' },
          2: { subject: 'Suchen', there: 'Scrollen', here: 'Nach Person, Datei und Tag' },
        },
      },
      'online-pdf-converter': {
        name: 'Online-PDF-Konverter',
        description: 'Eine Website, die eine Datei nimmt und eine andere zurückgibt.',
        fits: 'Sie machen aus einer harmlosen Datei eine andere Art.',
        differences: {
          0: { subject: 'Ihre Datei', there: 'Auf einem fremden Server', here: 'In Ihrem Arbeitsbereich' },
          1: { subject: 'Änderungen', there: 'Eine Art je Seite', here: 'Alle in einem Editor' },
          2: { subject: 'Danach', there: 'Ein Download', here: 'Geteilt, unterschrieben oder gesendet' },
        },
      },
      'desktop-pdf-editor': {
        name: 'PDF-Editor für den Computer',
        description: 'Ein Programm für PDF-Dateien, mit einer Lizenz für jeden Computer.',
        fits: 'Sie bereiten jeden Tag Dateien für eine Druckerei vor.',
        differences: {
          0: { subject: 'Kollegen', there: 'Brauchen auch eine Lizenz', here: 'Öffnen dasselbe Dokument' },
          1: { subject: 'Aussehen', there: 'Zeile für Zeile korrigiert', here: 'Als Ganzes geändert' },
          2: { subject: 'Unterschrift', there: 'Per E-Mail verschickt', here: 'Direkt aus der Datei angefragt' },
        },
      },
    },
  },
}
