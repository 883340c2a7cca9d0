/*
 * Lays out samples of the kit's components on two pages, one for buttons and one for cards, chips,
 * tabs and fields, and hands them to `sheet`. A page has a background and a list of cells, and a
 * cell has a label, a width, a height and the node to show in it. Small local helpers arrange the
 * samples inside a cell, and one of them also holds the state that a row of tabs needs. The
 * samples carry fixed texts, among them long and right-to-left ones.
 */
import "../tokens.css";
import { type ReactNode, useState } from "react";
import { sheet } from "../../core/sheet";
import { Button, type ButtonKind, IconButton } from "./Button";
import { Bar, Card, Chip, Divider, Message, Section } from "./Card";
import { Field } from "./Field";
import { GoldTitle } from "./GoldTitle";
import { Logo } from "./Logo";
import { LtrText } from "./LtrText";
import { Tabs } from "./Tabs";

/**
 * The type rejects a kind that no longer exists, but it does not notice a new one: that has to be
 * added here by hand. The first cell draws the whole list once per size, so 3 sizes and 8 kinds
 * make 24 buttons.
 */
const KINDS: ButtonKind[] = ["go", "gold", "sky", "pink", "purple", "danger", "plain", "link"];
/**
 * With no direction given, a CSS gradient runs from top to bottom, here from the deeper blue to
 * the pale one.
 */
const SKY = "linear-gradient(#2a9fe6, #a8e9fb)";

/**
 * Without `dir` the attribute is left out and the direction is inherited. With "rtl" everything
 * inside turns round, nested rows included.
 */
function Stack({ dir, children }: { dir?: "rtl"; children: ReactNode }): ReactNode {
  // The padding counts on both sides: a stack 390 wide leaves 390 - 2 * 14 = 362 for its children,
  // and a stack nested in a card takes its own 28 off again.
  return (
    <div dir={dir} style={{ display: "grid", gap: 14, padding: 14 }}>
      {children}
    </div>
  );
}

function Row({ children }: { children: ReactNode }): ReactNode {
  // Wrapping matters for the row of eight kinds, which would otherwise be squeezed or run out of
  // its cell. The gap also separates the wrapped lines.
  return <div style={{ display: "flex", flexWrap: "wrap", alignItems: "center", gap: 12 }}>{children}</div>;
}

/**
 * The tuple type ties the labels to the three icons below; a fourth label would get `undefined` as
 * its icon.
 */
function ThreeTabs({ labels }: { labels: [string, string, string] }): ReactNode {
  // Ids are the indexes written as strings, so "0" selects the first tab. Each use of the
  // component keeps a selection of its own.
  const [value, pick] = useState("0");
  // For "Controller", "Audio", "Graphics" the second option becomes id "1" with the icon 🔊.
  return (
    <Tabs
      label="Tabs"
      value={value}
      onPick={pick}
      options={labels.map((label, i) => ({ id: String(i), label, icon: ["🎮", "🔊", "✨"][i] }))}
    />
  );
}

export default sheet({
  title: "Screen kit",
  // Pages and cells are given as functions, so their elements are created when these are called
  // and not when the module loads.
  pages: () => [
    {
      name: "buttons",
      background: SKY,
      // The second cell is only 390 wide, so that the long Russian label has to cope with little
      // room. Its Hebrew and Arabic labels stand in a stack without `dir`, unlike those of the
      // last cell on the other page.
      cells: () => [
        {
          label: "kinds and sizes",
          w: 700,
          h: 420,
          node: (
            <Stack>
              {(["large", "medium", "small"] as const).map((size) => (
                <Row key={size}>
                  {KINDS.map((kind) => (
                    <Button key={kind} kind={kind} size={size}>
                      {kind}
                    </Button>
                  ))}
                </Row>
              ))}
            </Stack>
          ),
        },
        {
          label: "icons, states, long labels",
          w: 390,
          h: 420,
          node: (
            <Stack>
              <Row>
                <IconButton icon="close" label="Close" />
                <IconButton icon="settings" label="Settings" kind="purple" />
                <IconButton icon="close" label="Close" size="small" kind="danger" />
                <Button icon="back" size="small" kind="plain">
                  Menu
                </Button>
              </Row>
              <Button kind="go" size="large" icon="play" wide>
                Play again
              </Button>
              <Button kind="gold" size="large" iconAfter="next" wide disabled>
                Next
              </Button>
              <Button wide icon="users">
                Создать аккаунт игрока прямо сейчас
              </Button>
              <Row>
                <Button kind="pink">שחקו עכשיו</Button>
                <Button kind="go">العب الآن</Button>
              </Row>
            </Stack>
          ),
        },
      ],
    },
    {
      name: "cards",
      background: SKY,
      cells: () => [
        {
          label: "card",
          w: 390,
          h: 640,
          node: (
            <Stack>
              <GoldTitle as="h2" text="Summer Paradise" />
              <Card>
                <Stack>
                  <h2>A heading of two lines when it has to be</h2>
                  <Divider />
                  <Section icon="trophy" title="Standings" end={<Chip tone="gold">#1</Chip>}>
                    <Bar value={0.62} label="Territory" />
                    <p>Run out of your land, close the loop, own what it encloses.</p>
                  </Section>
                  <Message>That player name or password isn't right.</Message>
                  <Message tone="good">Code accepted!</Message>
                  <Message tone="info">Saved on this device.</Message>
                </Stack>
              </Card>
            </Stack>
          ),
        },
        {
          label: "chips, tones, fields",
          w: 390,
          h: 640,
          node: (
            <Stack>
              <Row>
                <Chip icon="coin">12.3K</Chip>
                <Chip icon="diamond" tone="purple">
                  40
                </Chip>
                <Chip icon="clock" tone="glass">
                  <LtrText>1:15</LtrText>
                </Chip>
              </Row>
              <ThreeTabs labels={["Controller", "Audio", "Graphics"]} />
              <Field label="Player name" hint="This is also your login name." defaultValue="SunnyOtter4821" />
              <Field
                label="Email"
                labelInside
                before="✉️"
                after={<IconButton icon="check" label="Check" size="small" />}
              />
              <Row>
                {(["mist", "gold", "green", "pink", "purple", "glass"] as const).map((tone) => (
                  <Card key={tone} tone={tone}>
                    {tone}
                  </Card>
                ))}
              </Row>
            </Stack>
          ),
        },
        {
          label: "right to left",
          w: 390,
          h: 640,
          node: (
            <Stack dir="rtl">
              <Logo glossy />
              <GoldTitle as="h2" text="ברוכים הבאים" className="qm-gold-title--pink" />
              <ThreeTabs labels={["שלט", "שמע", "גרפיקה"]} />
              <Section icon="shield" title="השחקן שלך" end={<Chip icon="coin">250</Chip>}>
                <Bar value={0.3} color="var(--pink)" />
              </Section>
              <Field label="שם השחקן" before="👤" defaultValue="SunnyOtter4821" />
              <Button icon="back" kind="plain">
                תפריט
              </Button>
            </Stack>
          ),
        },
      ],
    },
  ],
});
