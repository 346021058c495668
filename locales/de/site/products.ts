/** Their names are in `site.ts`, as the home page lists them all. */
export default {
  data: {
    products: {
      crm: {
        headline: 'Verkäufe, die von selbst weitergehen',
        description:
          'Firmen, Kontakte und Verkäufe, mit jeder E-Mail, jedem Anruf und jeder Rechnung in einem Verlauf.',
        words: 'Kunden Kundenverwaltung Leads Vertrieb Verkauf Interessenten',
        features: {
          0: 'Firmen und Kontakte aus einer Datei importieren',
          1: 'Doppelte Kunden finden und zusammenführen',
          2: 'Die Kundengesundheit zeigt, wer abspringen könnte',
          3: 'Anfragen, die in Ihrer E-Mail gefunden werden',
          4: 'Verträge mit Verlängerungsdatum',
          5: 'Buchungsseite für Termine',
        },
        acts: {
          0: { title: 'Sehen', text: 'Eine Tafel zeigt, wie weit jeder Verkauf ist und was er wert ist.' },
          1: {
            title: 'Nachfassen',
            text: 'E-Mails, Anrufe und Treffen stehen im Verlauf, ohne dass jemand sie dorthin kopiert.',
          },
          2: { title: 'Abschließen', text: 'Aus einem gewonnenen Verkauf werden Angebot, Auftrag und Rechnung.' },
        },
        parts: {
          0: { name: 'Die Phase', text: 'Den Verkauf weiterziehen' },
          1: { name: 'Der Wert', text: 'Oben zusammengezählt' },
          2: { name: 'Wer verkauft', text: 'Eine Person je Verkauf' },
          3: { name: 'Der Tag', text: 'Bis dahin soll er stehen' },
        },
      },
      invoicing: {
        headline: 'Rechnungen, die den Auftrag kennen',
        description:
          'Nehmen Sie das angenommene Angebot, sehen Sie die Seite durch, senden Sie sie. Was auf der Bank eingeht, findet seine Rechnung.',
        words: 'Rechnung Faktura Angebote Abonnements Mahnungen',
        features: {
          0: 'Wiederkehrende Rechnungen',
          1: 'Angebote und Kostenvoranschläge',
          2: 'Gutschriften',
          3: 'Rechnungen online mit Karte bezahlen',
          4: 'Zahlungslinks',
          5: 'Rechnungen in anderen Währungen',
          6: 'Mehrere Steuersätze auf einer Rechnung',
        },
        acts: {
          0: {
            title: 'Schreiben',
            text: 'Auf der einen Seite füllen Sie aus, auf der anderen steht, was Ihr Kunde bekommt.',
          },
          1: { title: 'Erinnern', text: 'Überfällige Rechnungen stehen oben. Eine Mahnung ist ein Klick.' },
          2: {
            title: 'Zuordnen',
            text: 'Bankbuchungen stehen neben den Rechnungen, die sie bezahlen. Sie bestätigen.',
          },
        },
        parts: {
          0: { name: 'Ihre Firma', text: 'Mit Logo und Farben' },
          1: { name: 'Ihr Kunde', text: 'Mit der Adresse aus dem Verkauf' },
          2: { name: 'Das Angebot', text: 'Seine Zeilen und Preise' },
          3: { name: 'Die Steuer', text: 'Geht ins Hauptbuch' },
        },
      },
      helpdesk: {
        headline: 'Antworten vom ganzen Team',
        description:
          'Fragen per E-Mail, Website und Telefon in einer Liste, jede neben dem, was der Kunde gekauft hat.',
        words: 'Support Tickets Chatbot Beschwerden Bewertungen',
        features: {
          0: 'Chat auf Ihrer Website mit einem Bot, der an Menschen übergibt',
          1: 'Tickets nach Dringlichkeit und Frist',
          2: 'Kundenumfragen und Bewertungen',
          3: 'Gemeinsame Postfächer für Abteilungen',
        },
        acts: {
          0: { title: 'Sammeln', text: 'E-Mails, Chats und Formulare kommen als Tickets an einem Ort an.' },
          1: { title: 'Antworten', text: 'Kollegen sehen, wer schon schreibt, und helfen einander mit Notizen.' },
          2: { title: 'Lernen', text: 'Gute Antworten werden Artikel, die Kunden selbst finden.' },
        },
        parts: {
          0: { name: 'Die Frage', text: 'Per E-Mail, Chat oder Formular' },
          1: { name: 'Ihre Antwort', text: 'Auf Wunsch mit Entwurf' },
          2: { name: 'Die Zeit', text: 'Bevor es zu spät ist' },
          3: { name: 'Der Kunde', text: 'Mit seinen Käufen' },
        },
      },
      marketing: {
        headline: 'Kampagnen, die Ihre Kunden kennen',
        description: 'E-Mails, Beiträge und Anzeigen, geplant neben den Kunden, für die sie sind.',
        words: 'Werbung Anzeigen Kampagnen Zielgruppe',
        features: {
          0: 'Anzeigen in mehreren Netzwerken zusammen planen',
          1: 'Eine Grenze für die Kosten von Anzeigen',
          2: 'Nachfassen, das von selbst läuft',
          3: 'Segmente und Zielgruppen',
        },
        acts: {
          0: { title: 'Auswählen', text: 'Listen folgen Bedingungen, etwa wer dieses Jahr gekauft hat.' },
          1: { title: 'Senden', text: 'E-Mails gehen nur an Menschen, die sie wollen.' },
          2: { title: 'Zählen', text: 'Sehen Sie, was jede Kampagne gebracht hat, bis zum Verkauf.' },
        },
        parts: {
          0: { name: 'Geöffnet', text: 'Neben Ihrem üblichen Anteil' },
          1: { name: 'Antworten', text: 'Von hier aus zu öffnen' },
          2: { name: 'Wer abbestellt', text: 'Bekommt nichts mehr' },
          3: { name: 'Wer klickte', text: 'Mit Namen und Tag' },
        },
      },
      'email-marketing': {
        headline: 'Newsletter in Ihrem eigenen Stil',
        description:
          'Gestalten Sie einen Newsletter mit Logo und Farben, sehen Sie ihn wie im Postfach, und senden Sie ihn.',
        words: 'Mailing Rundschreiben Newsletter',
        features: {
          0: 'Persönliche Felder wie der Vorname',
          1: 'Abmelden mit einem Klick',
          2: 'E-Mail-Reihen',
          3: 'Von der eigenen Domain senden',
        },
        acts: {
          0: { title: 'Gestalten', text: 'Vorlagen kommen mit Logo, Namen, Adresse und Farben.' },
          1: {
            title: 'Prüfen',
            text: 'Fehlende Links, lange Betreffzeilen und schwere Bilder fallen vor dem Senden auf.',
          },
          2: { title: 'Verfolgen', text: 'Wer geöffnet, geklickt oder geantwortet hat, steht im Verlauf.' },
        },
        parts: {
          0: { name: 'Der Betreff', text: 'Gekürzt wie im Postfach' },
          1: { name: 'Ihr Logo', text: 'Kommt mit der Vorlage' },
          2: { name: 'Das Postfach', text: 'Vor dem Senden zu sehen' },
          3: { name: 'Ihre Bilder', text: 'Aus Ihren eigenen Dateien' },
        },
      },
      'social-scheduler': {
        headline: 'Beiträge geplant, dann veröffentlicht',
        description: 'Planen Sie Beiträge im Kalender, mit Bildern aus Ihren eigenen Dateien und Entwürfen.',
        words: 'Beiträge Social Media Hashtags',
        features: {
          0: 'Ideen und Skripte für kurze Videos',
          1: 'Bilder mit Hashtags veröffentlichen',
          2: 'Beiträge für Kollegen planen',
        },
        acts: {
          0: {
            title: 'Planen',
            text: 'Sehen Sie den Monat auf einen Blick, und ziehen Sie Beiträge auf einen anderen Tag.',
          },
          1: { title: 'Vorbereiten', text: 'Jedes Netzwerk bekommt die Form, die es annimmt.' },
          2: {
            title: 'Veröffentlichen',
            text: 'Beiträge gehen zu ihrer Zeit hinaus und melden, wenn ein Netzwerk sie ablehnt.',
          },
        },
        parts: {
          0: { name: 'Der Monat', text: 'Auf einen Blick geplant' },
          1: { name: 'Veröffentlicht', text: 'Zu seiner Zeit' },
          2: { name: 'Ein Entwurf', text: 'Auf seinen Tag ziehen' },
        },
      },
      forms: {
        headline: 'Formulare, die Ihre Listen füllen',
        description:
          'Setzen Sie ein Formular auf eine beliebige Website. Aus Antworten werden Kontakte, Tickets oder Aufgaben.',
        words: 'Formular Fragebogen Umfragen Anmeldung',
        features: { '0': 'Kontaktformulare', '1': 'Fragebögen und Umfragen', '2': 'Dateien in Formularen hochladen' },
        acts: {
          0: { title: 'Bauen', text: 'Wählen Sie die Fragen, und sehen Sie das Formular wie Ihre Besucher.' },
          1: { title: 'Einsetzen', text: 'Senden Sie den Link, oder setzen Sie es auf Ihre Website.' },
          2: { title: 'Nutzen', text: 'Antworten kommen dort an, wo Sie damit arbeiten.' },
        },
        parts: {
          0: { name: 'Ihre Fragen', text: 'In jeder Reihenfolge' },
          1: { name: 'Eine Auswahl', text: 'Mit eigenen Antworten' },
          2: { name: 'Ein Kontakt', text: 'Landet in Ihrer Liste' },
          3: { name: 'Ein Datum', text: 'Aus dem Kalender' },
        },
      },
      pos: {
        headline: 'Ein Laden, jeder Kanal',
        description: 'Theke, Tische, Küche und Online-Bestellungen teilen sich eine Karte und ein Lager.',
        words: 'Restaurant Café Geschäft Speisekarte Küche Reservierungen Verleih Treuepunkte',
        features: {
          0: 'Tische reservieren',
          1: 'Online bestellen mit QR-Code',
          2: 'Treuepunkte für Stammgäste',
          3: 'Geräte gegen Kaution verleihen',
          4: 'Warteliste für Gäste',
        },
        acts: {
          0: { title: 'Verkaufen', text: 'An der Theke, am Tisch oder vom Handy eines Gastes.' },
          1: {
            title: 'Kochen',
            text: 'Bestellungen erreichen die Küche in der Reihenfolge, in der sie fällig sind.',
          },
          2: {
            title: 'Nachfüllen',
            text: 'Jeder Verkauf geht vom Lager ab, und was knapp wird, steht auf einer Liste.',
          },
        },
        parts: {
          0: { name: 'Besetzt', text: 'Und wie lange schon' },
          1: { name: 'Fertig', text: 'Sagt die Küche' },
          2: { name: 'Reserviert', text: 'Mit Name und Nummer' },
          3: { name: 'Wartet', text: 'Bemerkt, bevor Gäste klagen' },
        },
      },
      'epos-pos': {
        headline: 'Eine Kasse, die weiterläuft',
        description: 'Kassieren Sie, nehmen Sie Bargeld an und drucken Sie Belege, auch ohne Verbindung.',
        words: 'Kassensystem Registrierkasse Bon Kassenbon Barcode offline',
        features: {
          0: 'Barverkäufe ohne Verbindung',
          1: 'Rückgaben an der Theke',
          2: 'Eine Bestellung parken und später fortsetzen',
          3: 'Barcode-Scanner',
        },
        acts: {
          0: { title: 'Beginnen', text: 'Mitarbeiter übernehmen die Theke mit einer PIN.' },
          1: { title: 'Verkaufen', text: 'Produkte antippen oder scannen. Rabatte fragen den, der sie geben darf.' },
          2: { title: 'Abschließen', text: 'Zählen Sie die Lade, und sehen Sie, wie weit sie vom Soll abweicht.' },
        },
        parts: {
          0: { name: 'Produkte', text: 'Antippen oder scannen' },
          1: { name: 'In der Bestellung', text: 'Mit ihrer Anzahl' },
          2: { name: 'Die Bestellung', text: 'Mit einem Tippen geändert' },
          3: { name: 'Die Summe', text: 'Mit Steuer' },
        },
      },
      'ai-voice-sms': {
        headline: 'Anrufe, auch nach Feierabend beantwortet',
        description:
          'Ein Sprachassistent antwortet aus dem, was Sie aufgeschrieben haben, und übergibt, wenn es einen Menschen braucht.',
        words: 'Telefon Telefonie Anrufe Anrufbeantworter SMS',
        features: {
          0: 'Telefonnummern für Ihr Team',
          1: 'Anrufbeantworter',
          2: 'SMS mit Kunden',
          3: 'Rufgruppen',
        },
        acts: {
          0: { title: 'Antworten', text: 'Er kennt Öffnungszeiten, Preise und Leistungen.' },
          1: { title: 'Übergeben', text: 'Anrufer erreichen einen Kollegen oder hinterlassen eine Nachricht.' },
          2: {
            title: 'Schreiben',
            text: 'Wer niemanden erreicht hat, bekommt eine SMS, und das Gespräch geht dort weiter.',
          },
        },
        parts: {
          0: { name: 'Wer anruft', text: 'Mit der Firma' },
          1: { name: 'Was sie wollen', text: 'Mit einem Klick notiert' },
          2: { name: 'Notizen', text: 'Kollegen machen dort weiter' },
        },
      },
      'design-software': {
        headline: 'Alles in Ihrem eigenen Stil',
        description: 'Plakate, Etiketten und Beiträge mit den Farben, Schriften und Bildern Ihrer Marke.',
        words: 'Grafik Plakate Flyer Broschüren Etiketten Visitenkarten Vorlagen',
        features: {
          0: 'Einen Entwurf in einer anderen Größe',
          1: 'Vorlagen mit Regeln, was andere ändern dürfen',
          2: 'Export für den Druck',
          3: 'Stockfotos',
          4: 'Zu einem früheren Stand zurückkehren',
        },
        acts: {
          0: { title: 'Beginnen', text: 'Mit einer Vorlage, einem alten PDF oder einer leeren Seite.' },
          1: { title: 'Zusammenarbeiten', text: 'Mehrere zeichnen auf derselben Seite und kommentieren daneben.' },
          2: { title: 'Vervielfältigen', text: 'Aus einem Entwurf werden viele, aus den Zeilen einer Tabelle.' },
        },
        parts: {
          0: { name: 'Ihre Schrift', text: 'Schon im Menü' },
          1: { name: 'Ihre Formen', text: 'Gezeichnet oder aus der Bibliothek' },
          2: { name: 'Ihre Farben', text: 'In jedem Editor' },
          3: { name: 'Jeder Teil', text: 'Bewegt sich für sich' },
        },
      },
      presentations: {
        headline: 'Folien, die zu Ihrer Marke passen',
        description: 'Schreiben Sie Folien zusammen, zeigen Sie sie im Browser, und geben Sie sie als Datei weiter.',
        words: 'Folien Vortrag PowerPoint',
        features: { '0': 'PowerPoint-Dateien importieren', '1': 'Diagramme in Folien' },
        acts: {
          0: { title: 'Schreiben', text: 'Layouts halten Texte und Bilder an ihrem Platz.' },
          1: { title: 'Zeigen', text: 'Aus jedem Browser, auf jedem Bildschirm.' },
          2: { title: 'Teilen', text: 'Als Link, PDF oder PowerPoint-Datei.' },
        },
        parts: {
          0: { name: 'Ihre Worte', text: 'In Ihrer eigenen Schrift' },
          1: { name: 'Die Seite', text: 'In jeder Größe' },
          2: { name: 'Ihre Bilder', text: 'Aus Ihren eigenen Dateien' },
        },
      },
      whiteboard: {
        headline: 'Zusammen an einer Wand denken',
        description: 'Zettel, Linien und Stempel auf einer Fläche ohne Ende, für alle zugleich.',
        words: 'Brainstorming Notizen Tafel',
        features: { '0': 'Vorlagen für Whiteboards', '1': 'Haftnotizen' },
        acts: {
          0: {
            title: 'Sammeln',
            text: 'Schreiben Sie einen Zettel nach dem anderen, ohne die Tastatur zu verlassen.',
          },
          1: { title: 'Ordnen', text: 'Zeichnen Sie Bereiche, und verbinden Sie, was zusammengehört.' },
          2: { title: 'Weitermachen', text: 'Dieselbe Wand ist morgen noch da.' },
        },
        parts: {
          0: { name: 'Ein Bereich', text: 'Hält Ordnung' },
          1: { name: 'Ein Zettel', text: 'Einer nach dem anderen' },
          2: { name: 'Eine Linie', text: 'Bleibt, wenn Zettel wandern' },
          3: { name: 'Ein Stempel', text: 'Sagt es ohne Worte' },
        },
      },
      'documents-ai': {
        headline: 'Einmal schreiben, zusammen',
        description: 'Briefe, Pläne und Berichte, an denen mehrere schreiben, mit KI, wo Sie darum bitten.',
        words: 'Briefe Texte Berichte Word Textverarbeitung',
        features: {
          0: 'Word-Dateien importieren',
          1: 'Als Word oder PDF exportieren',
          2: 'Kommentare und Vorschläge',
          3: 'Texte mit KI entwerfen',
        },
        acts: {
          0: { title: 'Schreiben', text: 'Seiten sehen aus wie gedruckt, mit Ihrem Briefkopf.' },
          1: {
            title: 'Einigen',
            text: 'Schlagen Sie Änderungen vor, und nehmen Sie jede an oder lehnen Sie sie ab.',
          },
          2: { title: 'Senden', text: 'Ein Brief an viele, aus einer Tabelle ausgefüllt.' },
        },
        parts: {
          0: { name: 'Überschriften', text: 'Ergeben die Gliederung' },
          1: { name: 'Listen', text: 'Zählen von selbst' },
          2: { name: 'Ein Vorschlag', text: 'Annehmen oder ablehnen' },
          3: { name: 'Ein Kommentar', text: 'Neben seinen Worten' },
        },
      },
      spreadsheets: {
        headline: 'Tabellen, auf die Verlass ist',
        description: 'Formeln, Diagramme und Filter, für alle zugleich und im Browser.',
        words: 'Excel Tabellenkalkulation Formeln Diagramme',
        features: {
          0: 'Excel- und CSV-Dateien importieren',
          1: 'Pivot-Tabellen',
          2: 'Diagramme',
          3: 'Eine Google-Tabelle über ihren Link holen',
        },
        acts: {
          0: {
            title: 'Rechnen',
            text: 'Tippen Sie eine Formel, und ziehen Sie über das, was sie zusammenzählen soll.',
          },
          1: { title: 'Verstehen', text: 'Sortieren, zeichnen und summieren Sie mit wenigen Klicks.' },
          2: { title: 'Schützen', text: 'Andere lesen und kopieren, und ändern nichts aus Versehen.' },
        },
        parts: {
          0: { name: 'Eine Zahl', text: 'Ändert jeden Preis' },
          1: { name: 'Eine Warnung', text: 'Von einer Regel gefärbt' },
          2: { name: 'Eine Formel', text: 'Nach unten ziehen' },
        },
      },
      'pdf-tools': {
        headline: 'PDFs, die sich wieder ändern lassen',
        description:
          'Öffnen Sie ein PDF mit Texten und Bildern, ändern und unterschreiben Sie es, und speichern Sie es neu.',
        words: 'PDF',
        features: {
          0: 'Ein PDF bearbeiten',
          1: 'Aus einem PDF einen Entwurf machen',
          2: 'Briefe als PDF-Dateien aus einer Tabelle',
        },
        acts: {
          0: { title: 'Öffnen', text: 'Texte bleiben Texte, und Bilder bleiben Bilder.' },
          1: { title: 'Neu gestalten', text: 'Geben Sie einem alten PDF das Aussehen Ihrer Marke.' },
          2: { title: 'Unterschreiben', text: 'Senden Sie es zur Unterschrift im Browser.' },
        },
        parts: {
          0: { name: 'Der Text', text: 'Wie in Ihrer Datei' },
          1: { name: 'Ein Feld', text: 'Dort, wo es hingehört' },
          2: { name: 'Das Datum', text: 'Trägt sich selbst ein' },
        },
      },
      'website-builder': {
        headline: 'Eine Website ohne Umweg',
        description: 'Bauen Sie Seiten aus Blöcken, stellen Sie sie auf Ihre eigene Domain, und verkaufen Sie dort.',
        words: 'Webseite Homepage Onlineshop Webshop Domain',
        features: {
          0: 'Webshop',
          1: 'Eine Domain kaufen',
          2: 'Viele Seiten aus einer Tabelle',
          3: 'Formulare auf Ihrer Website',
        },
        acts: {
          0: { title: 'Bauen', text: 'Ziehen Sie Blöcke auf die Seite, und überschreiben Sie ihre Worte.' },
          1: { title: 'Veröffentlichen', text: 'Besucher sehen Änderungen, sobald Sie es sagen.' },
          2: { title: 'Verkaufen', text: 'Produkte kommen aus Ihrem Katalog, mit Preisen und Bestand.' },
        },
        parts: {
          0: { name: 'Ihre Worte', text: 'Einfach überschreiben' },
          1: { name: 'Ein Block', text: 'An seinen Platz ziehen' },
          2: { name: 'Das Menü', text: 'Folgt Ihren Seiten' },
          3: { name: 'Ihre Bilder', text: 'Aus Ihren eigenen Dateien' },
        },
      },
      'photo-editor': {
        headline: 'Bessere Bilder, gleicher Browser',
        description: 'Ebenen, Masken, Pinsel und Korrekturen für die Bilder, die Sie schon hier haben.',
        words: 'Fotos Bilder Bildbearbeitung Retusche',
        features: {
          0: 'PSD-Dateien mit ihren Ebenen öffnen',
          1: 'Hintergrund entfernen',
          2: 'Fotos retuschieren',
          3: 'Fotos zuschneiden',
        },
        acts: {
          0: {
            title: 'Freistellen',
            text: 'Nehmen Sie den Hintergrund weg, oder wählen Sie einen Teil nach seiner Farbe.',
          },
          1: { title: 'Korrigieren', text: 'Anpassungen bleiben Ebenen, die Sie später ändern können.' },
          2: { title: 'Platzieren', text: 'Setzen Sie einen Entwurf auf eine Tasse, ein Schild oder ein Hemd.' },
        },
        parts: {
          0: { name: 'Freigestellt', text: 'Ohne Hintergrund' },
          1: { name: 'Ein Schatten', text: 'Aus der Form gemacht' },
          2: { name: 'Ebenen', text: 'Ausblenden, verschieben, mischen' },
          3: { name: 'Korrekturen', text: 'Später noch zu ändern' },
        },
      },
      'video-editor': {
        headline: 'Filme, im Browser geschnitten',
        description: 'Clips, Musik und Untertitel auf einer Zeitleiste, ohne Installation.',
        words: 'Filme Clips Untertitel Video',
        features: { '0': 'Untertitel', '1': 'Diashows mit Musik', '2': 'Filmvorlagen', '3': 'Übergänge' },
        acts: {
          0: {
            title: 'Schneiden',
            text: 'Legen Sie Filme hinein, teilen Sie sie, und ziehen Sie sie in die richtige Reihenfolge.',
          },
          1: { title: 'Untertiteln', text: 'Worte und Zeiten stehen in einer Liste, die Sie korrigieren können.' },
          2: { title: 'Exportieren', text: 'Schneiden Sie weiter, während die Datei entsteht.' },
        },
        parts: {
          0: { name: 'Ihr Film', text: 'In der Form, die er braucht' },
          1: { name: 'Ein Übergang', text: 'Wo zwei Clips sich treffen' },
          2: { name: 'Ein Titel', text: 'Auf eigener Spur' },
        },
      },
      'video-messages': {
        headline: 'Zeigen statt ein Meeting',
        description: 'Nehmen Sie sich und Ihren Bildschirm auf, und senden Sie einen Link.',
        words: 'Bildschirmaufnahme Aufnahme',
        features: { '0': 'Bildschirmaufnahme', '1': 'Aufnahmen als Text' },
        acts: {
          0: { title: 'Aufnehmen', text: 'Bildschirm, Kamera oder beides, direkt aus dem Browser.' },
          1: { title: 'Teilen', text: 'Ein Link, auf Wunsch mit Passwort.' },
          2: { title: 'Antworten', text: 'Kollegen kommentieren an der Sekunde, die sie meinen.' },
        },
        parts: {
          0: { name: 'Ein Kommentar', text: 'An seiner Sekunde' },
          1: { name: 'Höhepunkte', text: 'Jeder öffnet seine Stelle' },
          2: { name: 'Die Zusammenfassung', text: 'Für alle, die es eilig haben' },
        },
      },
      'digital-asset-management': {
        headline: 'Die richtige Datei, sofort',
        description: 'Logos, Fotos und Dokumente in einer Bibliothek, die jeder Editor öffnet.',
        words: 'Dateiablage Speicher Ordner Bibliothek Laufwerk',
        features: {
          0: 'Dateien über einen Link teilen',
          1: 'Gelöschte Dateien 30 Tage lang wiederherstellen',
          2: 'Sammlungen',
          3: 'Ein Bild oder Banner anfragen',
        },
        acts: {
          0: { title: 'Finden', text: 'Durchsuchen Sie die ganze Bibliothek aus jedem Editor.' },
          1: { title: 'Aufräumen', text: 'Doppelte und vergessene Dateien kommen eine nach der anderen.' },
          2: { title: 'Nutzen', text: 'Eine Datei, die sich ändert, sagt, wo sie zu sehen ist.' },
        },
        parts: {
          0: { name: 'Ordner', text: 'In Farben Ihrer Wahl' },
          1: { name: 'Bilder', text: 'Aus jedem Editor' },
          2: { name: 'Jede Datei', text: 'Vor dem Öffnen zu sehen' },
          3: { name: 'Das Neueste', text: 'Immer oben' },
        },
      },
      'brand-portals': {
        headline: 'Partner bedienen sich selbst',
        description: 'Eine Seite mit Logos, Fotos und Dokumenten, für Presse, Partner und Läden.',
        words: 'Presse Großhandel Partner Markenhandbuch',
        features: { '0': 'Pressemappe', '1': 'Shop für Großkunden', '2': 'Markenrichtlinien' },
        acts: {
          0: {
            title: 'Anordnen',
            text: 'Stellen Sie Abschnitte zusammen, und wählen Sie, was jeder Besucher herunterladen darf.',
          },
          1: { title: 'Öffnen', text: 'Für alle, für Menschen mit Passwort oder für die, die Sie nennen.' },
          2: { title: 'Verkaufen', text: 'Geschäftskunden bestellen dort zu ihren eigenen Preisen.' },
        },
        parts: {
          0: { name: 'Ihre Worte', text: 'In Ihrem eigenen Stil' },
          1: { name: 'Logos', text: 'Bereit zum Herunterladen' },
          2: { name: 'Farben', text: 'Mit ihren Codes' },
          3: { name: 'Bilder', text: 'So viele Sie möchten' },
        },
      },
      erp: {
        headline: 'Vom Auftrag ins Regal',
        description: 'Aufträge, Einkauf, Lager und Produktion zählen dieselben Waren.',
        words: 'Warenwirtschaft Lager Lagerverwaltung Einkauf Produktion Aufträge Bestellungen',
        features: {
          0: 'Stücklisten',
          1: 'Chargen und Ablaufdaten',
          2: 'Bestellungen bei Lieferanten',
          3: 'Einen Teil des Auftrags versenden',
        },
        acts: {
          0: {
            title: 'Bestellen',
            text: 'Aus einem angenommenen Angebot wird ein Auftrag, der seine Waren zurücklegt.',
          },
          1: { title: 'Einkaufen', text: 'Sehen Sie, was fehlt, und bestellen Sie es beim Lieferanten.' },
          2: { title: 'Herstellen', text: 'Rezepturen nehmen Teile aus dem Lager und legen fertige Waren hinein.' },
        },
        parts: {
          0: { name: 'Der Auftrag', text: 'Aus dem Angebot gemacht' },
          1: { name: 'Der Kunde', text: 'Derselbe wie im Verkauf' },
          2: { name: 'Bestätigt', text: 'Die Waren sind zurückgelegt' },
          3: { name: 'Versandt', text: 'Auf einmal oder in Teilen' },
        },
      },
      accounting: {
        headline: 'Bücher, die sich selbst schreiben',
        description:
          'Rechnungen, Belege, Löhne und Kassenverkäufe erreichen das Hauptbuch, ohne noch einmal getippt zu werden.',
        words: 'Buchführung Hauptbuch Steuern Umsatzsteuer Finanzen Spesen',
        features: {
          0: 'Kontenplan',
          1: 'Umsatzsteuerberichte',
          2: 'Lieferantenrechnungen mit Freigabe',
          3: 'Wechselkurse',
          4: 'Spesen und Belege',
        },
        acts: {
          0: { title: 'Buchen', text: 'Jeder Beleg hat seine Buchung, und jede Buchung ihren Beleg.' },
          1: { title: 'Abgleichen', text: 'Bankbuchungen finden, was sie bezahlen.' },
          2: { title: 'Berichten', text: 'Gewinn, Bilanz und Umsatzsteuer für jeden Zeitraum.' },
        },
        parts: {
          0: { name: 'Eine Buchung', text: 'Aus ihrer Rechnung gemacht' },
          1: { name: 'Eine Rechnung', text: 'Ein Klick zum Beleg' },
          2: { name: 'Gebucht', text: 'Auf den richtigen Konten' },
        },
      },
      budgeting: {
        headline: 'Wissen, was der nächste Monat bringt',
        description: 'Planen Sie, was ein- und ausgeht, neben dem, was wirklich war.',
        words: 'Budgets Prognose Liquidität Finanzplanung',
        features: { '0': 'Liquiditätsvorschau', '1': 'Budgets nach Monat' },
        acts: {
          0: { title: 'Planen', text: 'Setzen Sie Budgets nach Konto und Monat.' },
          1: { title: 'Vergleichen', text: 'Sehen Sie, wo Sie über oder unter dem Plan liegen.' },
          2: { title: 'Vorausschauen', text: 'Offene Rechnungen, Ausgaben und Löhne zeigen das Geld, das kommt.' },
        },
        parts: {
          0: { name: 'Ein Monat', text: 'Aus dem, was bekannt ist' },
          1: { name: 'Ein Budget', text: 'Neben den Ausgaben' },
          2: { name: 'Ausgaben', text: 'Mit Rechnungen und Löhnen' },
        },
      },
      'fixed-assets': {
        headline: 'Was Sie besitzen, was davon bleibt',
        description: 'Maschinen, Fahrzeuge und Geräte mit ihrem Wert, Monat für Monat.',
        words: 'Abschreibung Anlagevermögen Maschinen Fahrzeuge Inventar',
        features: { '0': 'Abschreibungen', '1': 'Geräteverzeichnis' },
        acts: {
          0: { title: 'Erfassen', text: 'Aus der Rechnung, mit der es gekauft wurde.' },
          1: { title: 'Abschreiben', text: 'Abschreibungen werden in die Bücher gebucht.' },
          2: { title: 'Ausscheiden', text: 'Verkaufen oder verschrotten Sie es, und die Bücher folgen.' },
        },
        parts: {
          0: { name: 'Ihr Besitz', text: 'Und wer ihn hat' },
          1: { name: 'Die Geschichte', text: 'Vom Kauf bis zum Verkauf' },
          2: { name: 'In Gebrauch', text: 'Jeden Monat abgeschrieben' },
          3: { name: 'In Reparatur', text: 'Alle sehen es' },
        },
      },
      'vendor-management': {
        headline: 'Lieferanten ohne Überraschungen',
        description: 'Was Sie bei wem kaufen, was Sie schulden, und was vereinbart ist.',
        words: 'Lieferant Einkauf Beschaffung',
        features: { '0': 'Lieferantenpreise', '1': 'Zahlungsläufe' },
        acts: {
          0: { title: 'Kennen', text: 'Bestellungen, Rechnungen und Kontakte eines Lieferanten auf einer Seite.' },
          1: { title: 'Freigeben', text: 'Rechnungen warten auf den, der zustimmen muss.' },
          2: { title: 'Zahlen', text: 'Mehrere Rechnungen in einem Lauf.' },
        },
        parts: {
          0: { name: 'Eine Rechnung', text: 'Mit ihrem Beleg' },
          1: { name: 'Der Lieferant', text: 'Mit allen Bestellungen' },
          2: { name: 'Ein Entwurf', text: 'Wartet auf ein Ja' },
          3: { name: 'Freigegeben', text: 'Bereit für den nächsten Lauf' },
        },
      },
      'equity-management': {
        headline: 'Wem was gehört, immer richtig',
        description: 'Anteile, Optionen und Vesting in einer Liste, auf die sich alle verlassen können.',
        words: 'Anteile Aktien Gesellschafter Optionen',
        features: { '0': 'Cap Table', '1': 'Aktienoptionen und Vesting', '2': 'Anteilsscheine' },
        acts: {
          0: { title: 'Führen', text: 'Anteilsklassen, Inhaber und jede Änderung.' },
          1: {
            title: 'Gewähren',
            text: 'Optionen werden nach Plan fällig, und die Vereinbarung wird hier unterschrieben.',
          },
          2: { title: 'Zeigen', text: 'Jeder Inhaber sieht seine eigenen Anteile.' },
        },
        parts: {
          0: { name: 'Optionen', text: 'Für Kollegen reserviert' },
          1: { name: 'Investoren', text: 'Mit Anteilen ihrer Klasse' },
          2: { name: 'Ein Inhaber', text: 'Sieht den eigenen Teil' },
        },
      },
      esignature: {
        headline: 'Vor dem Mittagessen unterschrieben',
        description:
          'Senden Sie eine Vereinbarung, sehen Sie, wer unterschrieben hat, und behalten Sie das versiegelte Exemplar.',
        words: 'Unterschrift Signatur unterschreiben Verträge',
        features: {
          0: 'In fester Reihenfolge unterschreiben',
          1: 'Erinnerungen ans Unterschreiben',
          2: 'Vorlagen für Vereinbarungen',
          3: 'An viele zugleich senden',
        },
        acts: {
          0: {
            title: 'Vorbereiten',
            text: 'Setzen Sie Felder, wo unterschrieben wird, und wählen Sie die Reihenfolge.',
          },
          1: { title: 'Unterschreiben', text: 'Im Browser, auf jedem Handy, ohne Konto.' },
          2: { title: 'Nachweisen', text: 'Die fertige Datei sagt, wer wann unterschrieben hat.' },
        },
        parts: {
          0: { name: 'Die Vereinbarung', text: 'Aus Datei oder Vorlage' },
          1: { name: 'Eine Unterschrift', text: 'Im Browser' },
          2: { name: 'Das Datum', text: 'Trägt sich selbst ein' },
        },
      },
      compliance: {
        headline: 'Bereit, wenn jemand fragt',
        description: 'Richtlinien, Zertifikate und ein Protokoll, wer was getan hat.',
        words: 'Richtlinien Zertifikate Schulungen Kurse Audit',
        features: { '0': 'Prüfprotokoll', '1': 'Zertifikate mit Ablaufdatum', '2': 'Schulungen mit Quiz' },
        acts: {
          0: { title: 'Schreiben', text: 'Behalten Sie Richtlinien mit jedem früheren Text.' },
          1: { title: 'Annehmen', text: 'Menschen bestätigen, was für sie gilt.' },
          2: { title: 'Nachweisen', text: 'Das Prüfprotokoll zeigt jede Änderung.' },
        },
        parts: {
          0: { name: 'Wer säumig ist', text: 'Bekommt eine Erinnerung' },
          1: { name: 'Alle auf einmal', text: 'Für Sie gezählt' },
          2: { name: 'Die Fassung', text: 'Die sie gelesen haben' },
        },
      },
      hr: {
        headline: 'Weniger Papier für Ihre Leute',
        description: 'Akten, Urlaub und Dokumente, mit einer Seite, auf der jeder die eigenen findet.',
        words: 'Mitarbeiter Personalverwaltung Urlaub Krankmeldung Abwesenheit',
        features: {
          0: 'Urlaub und Krankmeldungen',
          1: 'Organigramm',
          2: 'Ein- und Austritt',
          3: 'Arbeitsverträge',
        },
        acts: {
          0: { title: 'Führen', text: 'Verträge, Gehalt und Kontakte in einer Akte, die wenige öffnen dürfen.' },
          1: { title: 'Planen', text: 'Alle sehen, wer fehlt, und niemand sieht, warum.' },
          2: { title: 'Begrüßen', text: 'Neue finden eine Liste für ihre ersten Tage.' },
        },
        parts: {
          0: { name: 'Wer leitet', text: 'Und wie viele' },
          1: { name: 'Alle', text: 'Mit Rolle und Akte' },
          2: { name: 'Ein Team', text: 'Klappt mit einem Klick auf' },
        },
      },
      payroll: {
        headline: 'Zahltag ohne Nachtschicht',
        description: 'Stunden, Urlaub und Gehälter kommen in einem Lohnlauf zusammen, den Sie prüfen und freigeben.',
        words: 'Gehalt Gehälter Löhne Lohnabrechnung Gehaltsabrechnung',
        features: { '0': 'Lohnabrechnungen', '1': 'Rentenbeiträge', '2': 'Dateien für die Bank' },
        acts: {
          0: { title: 'Vorbereiten', text: 'Der Lauf weiß, wer arbeitet und für wie viel.' },
          1: { title: 'Prüfen', text: 'Sehen Sie, was anders ist als im letzten Monat.' },
          2: { title: 'Zahlen', text: 'Abrechnungen gehen hinaus, und die Bücher sind geschrieben.' },
        },
        parts: {
          0: { name: 'Dieser Monat', text: 'Von selbst ausgefüllt' },
          1: { name: 'Frühere Monate', text: 'Zum Vergleichen' },
          2: { name: 'Ein zweiter Blick', text: 'Bevor jemand Geld bekommt' },
          3: { name: 'Bezahlt', text: 'Mit Abrechnung für alle' },
        },
      },
      'recruitment-ats': {
        headline: 'Von der Anzeige zum ersten Tag',
        description: 'Veröffentlichen Sie eine Stelle, begleiten Sie jede Bewerbung, und senden Sie das Angebot.',
        words: 'Stellen Bewerber Einstellung Jobs Recruiting',
        features: { '0': 'Karriereseite', '1': 'Stellenanzeigen', '2': 'Gespräche und Bewerbungen' },
        acts: {
          0: { title: 'Veröffentlichen', text: 'Stellen stehen auf Ihrer eigenen Karriereseite.' },
          1: { title: 'Auswählen', text: 'Bewerbungen gehen durch die Schritte, die Sie festlegen.' },
          2: { title: 'Einstellen', text: 'Aus einem unterschriebenen Angebot wird die Akte eines Mitarbeiters.' },
        },
        parts: {
          0: { name: 'Die Anzeige', text: 'Auf Ihrer Karriereseite' },
          1: { name: 'Eine Bewerbung', text: 'Mit allen Unterlagen' },
          2: { name: 'Der nächste Schritt', text: 'Dorthin ziehen' },
        },
      },
      'time-tracking': {
        headline: 'Stunden notiert, während sie vergehen',
        description: 'Starten Sie die Uhr auf jedem Gerät, oder tragen Sie Ihre Stunden später ein.',
        words: 'Stunden Arbeitszeit Stundenzettel Überstunden Schichten Dienstplan',
        features: { '0': 'Stundenzettel', '1': 'Überstunden', '2': 'Schichtpläne', '3': 'Eine Schicht tauschen' },
        acts: {
          0: { title: 'Starten', text: 'Dieselbe Uhr läuft auf Handy und Computer.' },
          1: { title: 'Prüfen', text: 'Vorgesetzte sehen, was offen ist, und stimmen zu.' },
          2: { title: 'Nutzen', text: 'Stunden erreichen Lohn und Projekte.' },
        },
        parts: {
          0: { name: 'Ihre Woche', text: 'Neben dem, was vereinbart ist' },
          1: { name: 'Eine Lücke', text: 'Für Sie bemerkt' },
          2: { name: 'Was Sie taten', text: 'In Ihren eigenen Worten' },
          3: { name: 'Das Projekt', text: 'Und sein Kunde' },
        },
      },
      'field-safety': {
        headline: 'Sicher arbeiten, auch offline',
        description: 'Begehungen, Vorfälle und Schulungen, auf dem Handy und ohne Empfang.',
        words: 'Begehung Unfälle Vorfälle Checklisten Sicherheit',
        features: { '0': 'Sicherheitsbegehungen', '1': 'Unfallberichte', '2': 'Arbeiten ohne Empfang' },
        acts: {
          0: { title: 'Prüfen', text: 'Gehen Sie eine Liste durch, und fügen Sie Fotos hinzu.' },
          1: { title: 'Melden', text: 'Ein Vorfall erreicht den, der handeln muss.' },
          2: { title: 'Schulen', text: 'Sehen Sie, wessen Schulung bald abläuft.' },
        },
        parts: {
          0: { name: 'Das Ergebnis', text: 'Aus allen Antworten berechnet' },
          1: { name: 'Eine Bemerkung', text: 'Mit Fotos vom Ort' },
          2: { name: 'Ein Nein', text: 'Wird zur Aufgabe' },
          3: { name: 'Ein Ja', text: 'Ein Tippen genügt' },
        },
      },
      'project-management': {
        headline: 'Alle wissen, was als Nächstes kommt',
        description: 'Aufgaben als Liste, Tafel oder Zeitleiste, verbunden mit dem Kunden, für den sie sind.',
        words: 'Aufgaben Projektmanagement Kanban Gantt Planung Ziele',
        features: {
          0: 'Kanban-Tafeln',
          1: 'Zeitleisten',
          2: 'Ziele und Schlüsselergebnisse',
          3: 'Private Projekte',
          4: 'Eigene Status',
        },
        acts: {
          0: { title: 'Planen', text: 'Ordnen Sie Aufgaben, und sagen Sie, wer sie übernimmt.' },
          1: { title: 'Arbeiten', text: '„Meine Arbeit“ zeigt jedem, was fällig ist.' },
          2: { title: 'Erreichen', text: 'Die Ziele des Quartals folgen der Arbeit.' },
        },
        parts: {
          0: { name: 'Eine Aufgabe', text: 'Mit Dateien und Gespräch' },
          1: { name: 'Bald fällig', text: 'Rechtzeitig markiert' },
          2: { name: 'Wer es tut', text: 'Eine Person je Aufgabe' },
          3: { name: 'Verspätet', text: 'Von allen gesehen' },
        },
      },
      'chat-meetings': {
        headline: 'Reden, wo die Arbeit ist',
        description: 'Kanäle, Anrufe und Notizen neben Verkäufen, Dateien und Aufgaben.',
        words: 'Nachrichten Besprechung Videokonferenz Anrufe Kalender',
        features: {
          0: 'Videomeetings',
          1: 'Notizen und Mitschriften',
          2: 'Bildschirm teilen',
          3: 'Spontane Gespräche',
          4: 'Gemeinsamer Kalender',
        },
        acts: {
          0: { title: 'Schreiben', text: 'Kanäle und Threads, mit Dateien, die schon hier sind.' },
          1: { title: 'Treffen', text: 'Mit Bild und Ton aus dem Browser. Gäste brauchen kein Konto.' },
          2: { title: 'Erinnern', text: 'Notizen sagen, was versprochen wurde, und von wem.' },
        },
        parts: {
          0: { name: 'Eine Reaktion', text: 'Statt einer Nachricht' },
          1: { name: 'Neues', text: 'Wo alle es lesen' },
          2: { name: 'Ein Verkauf', text: 'Öffnet sich neben dem Gespräch' },
        },
      },
      'webinars-events': {
        headline: 'Füllen Sie den Raum, auch online',
        description: 'Laden Sie Menschen ein, sprechen Sie live zu ihnen, und sehen Sie, wer kam.',
        words: 'Gäste Einladungen Veranstaltung Veranstaltungen Webinar',
        features: { '0': 'Webinare', '1': 'Fotos von Gästen', '2': 'Einladungen mit Antwort' },
        acts: {
          0: { title: 'Einladen', text: 'Gäste antworten auf einer eigenen Seite.' },
          1: {
            title: 'Sprechen',
            text: 'Zeigen Sie Folien, beantworten Sie Fragen, und holen Sie Gäste auf die Bühne.',
          },
          2: { title: 'Nachfassen', text: 'Schreiben Sie denen, die da waren, und denen, die nicht konnten.' },
        },
        parts: {
          0: { name: 'Fotos', text: 'Von den Handys der Gäste' },
          1: { name: 'Der Zugang', text: 'Mit Code oder Link' },
          2: { name: 'Eine Abstimmung', text: 'Live auf der Leinwand' },
          3: { name: 'Das Gästebuch', text: 'Nette Worte bleiben' },
        },
      },
      'knowledge-base': {
        headline: 'Einmal fragen, immer finden',
        description: 'Ein Wiki und Ihre Dokumente beantworten Fragen und sagen, wo die Antwort steht.',
        words: 'Wiki Wissensdatenbank Notizen Handbuch Dokumentation Intranet',
        features: {
          0: 'Wiki',
          1: 'Ein anderes Wiki importieren',
          2: 'Fragen, von KI beantwortet',
          3: 'Datenbanken auf Seiten',
        },
        acts: {
          0: { title: 'Schreiben', text: 'Seiten mit Tabellen, Dateien und Datenbanken.' },
          1: { title: 'Fragen', text: 'In Ihren eigenen Worten. Zahlen führen zu den Stellen im Text.' },
          2: { title: 'Bewahren', text: 'Jeder sieht nur, was er öffnen darf.' },
        },
        parts: {
          0: { name: 'Eine Seite', text: 'Zusammen geschrieben' },
          1: { name: 'Eine Datenbank', text: 'Mit eigenen Spalten' },
          2: { name: 'Links', text: 'Führen in beide Richtungen' },
          3: { name: 'Ansichten', text: 'Eine für jede Frage' },
        },
      },
      'workflows-approvals': {
        headline: 'Ein Ja ohne Nachlaufen',
        description: 'Anfragen erreichen den, der entscheidet, mit allem, was dazu nötig ist.',
        words: 'Genehmigung Freigabe Anfragen',
        features: { '0': 'Freigaben', '1': 'Anfragen unter Kollegen', '2': 'Freigabe, bevor eine Datei geteilt wird' },
        acts: {
          0: { title: 'Fragen', text: 'Nach Urlaub, Geld, einem Entwurf oder einer Unterschrift.' },
          1: { title: 'Entscheiden', text: 'Direkt in den Neuigkeiten, ohne eine andere Seite zu öffnen.' },
          2: { title: 'Wissen', text: 'Beide Seiten sehen, was wann entschieden wurde.' },
        },
        parts: {
          0: { name: 'Worum es geht', text: 'Einen Klick entfernt' },
          1: { name: 'Die Frage', text: 'In einem Satz' },
          2: { name: 'Ihre Antwort', text: 'Für beide sichtbar' },
        },
      },
      automation: {
        headline: 'Routine, die von selbst läuft',
        description: 'Sagen Sie, was passiert und was folgen soll. Der Rest geht ohne Sie weiter.',
        words: 'Workflow Automatisierungen Schnittstellen Integrationen',
        features: {
          0: 'Regeln und Auslöser',
          1: 'Andere Dienste verbinden',
          2: 'Einen KI-Assistenten aus Ihrem Arbeitsbereich antworten lassen',
        },
        acts: {
          0: { title: 'Wählen', text: 'Beginnen Sie mit einem Ereignis, etwa einem gewonnenen Verkauf.' },
          1: { title: 'Hinzufügen', text: 'Schritte, Bedingungen und Wartezeiten.' },
          2: { title: 'Beobachten', text: 'Jeder Lauf sagt, was er getan hat und wo er stehen blieb.' },
        },
        parts: {
          0: { name: 'Was passiert', text: 'Löst es aus' },
          1: { name: 'Eine Bedingung', text: 'Oder mehrere' },
          2: { name: 'Was folgt', text: 'Schritt für Schritt' },
          3: { name: 'Der Schalter', text: 'Stoppt es sofort' },
        },
      },
      'password-manager': {
        headline: 'Geteilte Zugänge, gut verschlossen',
        description: 'Passwörter werden auf Ihrem Gerät verschlüsselt, und nur wen Sie auswählen, der kann sie öffnen.',
        words: 'Passwort Kennwörter Zugangsdaten',
        features: { '0': 'Einmalcodes', '1': 'Passwortgenerator', '2': 'Geleakte Passwörter' },
        acts: {
          0: { title: 'Aufbewahren', text: 'Zugänge, Notizen und Einmalcodes.' },
          1: { title: 'Teilen', text: 'Mit Kollegen oder einer Gruppe, und jederzeit zurücknehmen.' },
          2: { title: 'Prüfen', text: 'Sehen Sie, welche Passwörter geleakt sind oder doppelt genutzt werden.' },
        },
        parts: {
          0: { name: 'Wer es öffnen darf', text: 'Und sonst niemand' },
          1: { name: 'Ein Zugang', text: 'Mit seiner Adresse' },
          2: { name: 'Der Name', text: 'Mit einem Klick kopiert' },
        },
      },
    },
  },
}
