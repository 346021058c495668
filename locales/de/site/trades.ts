/**
 * Supplies the German site texts for industries, use cases and PDF tools as one nested object,
 * where each entry sits under a stable key such as 'hire-and-pay' and only the values are German.
 * Lists are objects with numeric keys, not arrays, so they have no length or map; 0 and '0' name
 * the same property. In an industry, a challenge and the solution with the same number belong
 * together: shops 1, differing prices, is answered by solution 1, one catalogue, so reorder both
 * together. Use cases may lack longDescription or idealFor, as 'close-the-month' lacks both, and
 * list lengths vary, so readers must tolerate gaps.
 */
export default {
  data: {
    industries: {
      shops: {
        name: 'Läden',
        description: 'Verkaufen Sie an der Theke und online, aus einem Regal.',
        challenges: {
          0: 'Der Webshop verkauft, was nicht mehr da ist',
          1: 'Preise sind im Laden andere als auf der Website',
          2: 'Abende gehen für die Buchhaltung drauf',
        },
        solutions: {
          0: 'Ein Lager für jeden Kanal',
          1: 'Ein Katalog mit seinen Preisen',
          2: 'Der Kassenabschluss bucht sich selbst',
        },
      },
      restaurants: {
        name: 'Restaurants und Cafés',
        description: 'Tische, Küche und die Handys der Gäste arbeiten mit einer Karte.',
        challenges: {
          0: 'Bestellungen gehen auf dem Weg zur Küche verloren',
          1: 'Reservierungen stehen in einem Buch',
          2: 'Schichten werden per Nachricht verabredet',
        },
        solutions: {
          0: 'Bestellungen erreichen die Küche sofort',
          1: 'Gäste reservieren online, das Team sieht die Tische',
          2: 'Mitarbeiter tauschen Schichten selbst',
        },
      },
      makers: {
        name: 'Werkstätten und Hersteller',
        description: 'Wissen Sie, was ein Auftrag braucht, was er kostet, und wann er hinausgeht.',
        challenges: {
          0: 'Niemand weiß, was im Regal liegt',
          1: 'Angebote werden aus dem Kopf geschrieben',
          2: 'Kunden fragen, wo ihr Auftrag bleibt',
        },
        solutions: {
          0: 'Das Lager folgt Aufträgen und Produktion',
          1: 'Angebote nehmen Preise aus dem Katalog',
          2: 'Jeder Auftrag zeigt, wie weit er ist',
        },
      },
      agencies: {
        name: 'Agenturen und Studios',
        description: 'Von der ersten Idee bis zur letzten Rechnung, mit dem Kunden an Ihrer Seite.',
        challenges: {
          0: 'Rückmeldungen kommen per E-Mail, Chat und Telefon',
          1: 'Stunden werden am Monatsende notiert',
          2: 'Dateien haben fünf letzte Versionen',
        },
        solutions: {
          0: 'Kunden kommentieren neben dem, was sie meinen',
          1: 'Die Uhr läuft an der Aufgabe',
          2: 'Eine Datei mit ihrem Verlauf',
        },
      },
      'trades-and-construction': {
        name: 'Handwerk und Bau',
        description: 'Büro und Baustelle wissen dasselbe.',
        challenges: {
          0: 'Papier kommt Tage später von der Baustelle',
          1: 'Schulungen laufen unbemerkt ab',
          2: 'Zusatzarbeit wird nie berechnet',
        },
        solutions: {
          0: 'Begehungen gehen auch ohne Empfang',
          1: 'Zertifikate sagen, wann sie enden',
          2: 'Stunden und Material kommen auf die Rechnung',
        },
      },
      advisers: {
        name: 'Beratungen und Praxen',
        description: 'Termine, Dokumente und Rechnungen rund um jeden Klienten.',
        challenges: {
          0: 'Ein Termin braucht drei Nachrichten',
          1: 'Vereinbarungen warten auf eine Unterschrift',
          2: 'Vertrauliche Dateien reisen per E-Mail',
        },
        solutions: {
          0: 'Klienten buchen selbst einen freien Termin',
          1: 'Sie unterschreiben am Handy',
          2: 'Links können ein Passwort und ein Ende haben',
        },
      },
    },
    useCases: {
      'from-offer-to-payment': {
        name: 'Vom Angebot zur Zahlung',
        description: 'Ein Auftrag behält Kunden, Preise und Dateien auf dem ganzen Weg.',
        longDescription:
          'Senden Sie ein Angebot, lassen Sie es unterschreiben, liefern Sie, und senden Sie die Rechnung. Was auf der Bank eingeht, findet sie.',
        benefits: {
          0: 'Nichts wird zweimal getippt',
          1: 'Alle sehen, wie weit ein Auftrag ist',
          2: 'Späte Zahlungen stehen oben in der Liste',
        },
        idealFor: { '0': 'Firmen, die an Firmen verkaufen', '1': 'Werkstätten mit eigenen Aufträgen' },
      },
      'hire-and-pay': {
        name: 'Menschen einstellen und bezahlen',
        description: 'Von der Stellenanzeige bis zur ersten Lohnabrechnung.',
        longDescription:
          'Veröffentlichen Sie eine Stelle, wählen Sie aus, senden Sie das Angebot. Aus einem unterschriebenen Angebot wird eine Akte, und aus der Akte der Lohn.',
        benefits: {
          0: 'Bewerber hören rechtzeitig von Ihnen',
          1: 'Neue finden, was sie brauchen',
          2: 'Der Lohn folgt Stunden und Urlaub',
        },
        idealFor: { '0': 'Firmen, die wachsen', '1': 'Läden mit wechselnden Schichten' },
      },
      'launch-a-product': {
        name: 'Ein Produkt herausbringen',
        description: 'Bilder, Seiten, E-Mails und Lager am selben Tag bereit.',
        longDescription:
          'Gestalten Sie die Bilder, legen Sie das Produkt in den Katalog, und schreiben Sie den Kunden, für die es ist.',
        benefits: {
          0: 'Ein Plan für alle',
          1: 'Überall dieselben Bilder',
          2: 'Sehen, was der Start gebracht hat',
        },
      },
      'answer-customers': {
        name: 'Kunden gemeinsam antworten',
        description: 'E-Mail, Chat und Anrufe an einem Ort, und eine Antwort.',
        benefits: {
          0: 'Keine Frage wird zweimal beantwortet',
          1: 'Alle sehen, was der Kunde gekauft hat',
          2: 'Gute Antworten bleiben',
        },
        idealFor: { '0': 'Teams ohne eigene Serviceabteilung' },
      },
      'close-the-month': {
        name: 'Den Monat abschließen',
        description: 'Rechnungen, Ausgaben, Löhne und Kassen stehen in den Büchern, bevor Sie beginnen.',
        benefits: {
          0: 'Weniger Buchungen von Hand',
          1: 'Belege stehen bei ihrer Buchung',
          2: 'Steuerzahlen für jeden Zeitraum',
        },
      },
    },
    pdfTools: {
      'edit-pdf': {
        name: 'Ein PDF bearbeiten',
        verb: 'Bearbeiten',
        description: 'Ändern Sie Texte und Bilder eines PDFs, als hätten Sie es selbst geschrieben.',
        seoTitle: 'PDF im Browser bearbeiten',
        seoDescription: 'Öffnen Sie ein PDF mit Texten und Bildern, ändern Sie sie, und speichern Sie es neu.',
        howItWorks: {
          0: 'Öffnen Sie das PDF unter „Erstellen“',
          1: 'Klicken Sie auf einen Text oder ein Bild, und ändern Sie es',
          2: 'Laden Sie es als PDF herunter',
        },
        useCases: {
          0: 'Ein Datum, das sich verschoben hat',
          1: 'Eine Preisliste vom letzten Jahr',
          2: 'Ein Faltblatt ohne Original',
        },
      },
      'restyle-pdf': {
        name: 'Ein PDF neu gestalten',
        verb: 'Neu gestalten',
        description: 'Geben Sie einem alten PDF die Farben, Schriften und das Logo Ihrer Marke.',
        seoTitle: 'Einem PDF ein neues Aussehen geben',
        seoDescription: 'Setzen Sie Ihre Marke auf ein altes PDF, und behalten Sie, was darin steht.',
        howItWorks: {
          0: 'Wählen Sie das PDF',
          1: 'Sehen Sie es in Ihrem Stil',
          2: 'Korrigieren Sie, was Sie möchten, und laden Sie es herunter',
        },
        useCases: {
          0: 'Dokumente aus der Zeit vor dem neuen Logo',
          1: 'Unterlagen einer Firma, die zu Ihrer gekommen ist',
        },
      },
      'sign-pdf': {
        name: 'Ein PDF unterschreiben lassen',
        verb: 'Unterschreiben',
        description: 'Senden Sie ein PDF zur Unterschrift im Browser, in der Reihenfolge, die Sie wählen.',
        seoTitle: 'PDF online unterschreiben lassen',
        seoDescription:
          'Menschen unterschreiben auf jedem Handy, ohne Konto, und alle bekommen ein versiegeltes Exemplar.',
        howItWorks: {
          0: 'Wählen Sie das PDF, und setzen Sie Felder, wo unterschrieben wird',
          1: 'Senden Sie es',
          2: 'Alle bekommen das versiegelte Exemplar',
        },
        useCases: { '0': 'Vereinbarungen mit Kunden', '1': 'Arbeitsverträge', '2': 'Einwilligungen' },
      },
      'letters-as-pdf': {
        name: 'Briefe als PDF-Dateien',
        verb: 'Ausfüllen',
        description: 'Schreiben Sie einen Brief, und erhalten Sie ein PDF für jede Zeile einer Tabelle.',
        seoTitle: 'Viele PDF-Briefe aus einer Tabelle',
        seoDescription: 'Aus einem Brief wird ein PDF für jede Person in Ihrer Tabelle.',
        howItWorks: {
          0: 'Schreiben Sie den Brief, mit Feldern für das, was sich unterscheidet',
          1: 'Wählen Sie die Tabelle',
          2: 'Laden Sie alle Briefe auf einmal herunter',
        },
        useCases: { '0': 'Jährliche Briefe an Kunden', '1': 'Zertifikate', '2': 'Einladungen mit Namen' },
      },
    },
  },
}
