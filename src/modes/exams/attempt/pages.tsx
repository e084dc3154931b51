/*
 * Supplies the screens around an exam: the announcement before it, its rules, and its result.
 * Subclasses give only the texts and the actions as plain data, which is read anew at each render,
 * while the layout and the buttons stay here. Starting goes through a check that the player is
 * free, and leaving the result also closes the play screen beneath it.
 */
import { Award, CloudRain, Timer } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { CGameMgr } from '#play/router.ts';
import type { PlayableKind } from '#protocol/kinds.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { Button } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Card, Column, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import type { ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './attempt.module.css';

export interface Announcement {
  game: PlayableKind;
  heading: string;
  /**
   * Printed as it is, in whole sentences such as 考核时间：30分钟, so it must already be in minutes.
   */
  minutes: number;
  /** Told beside the time. */
  questions?: number;
  rule: string;
}

/** Announces an attempt, and starts it. */
export abstract class UIExamReady<Data> extends QuietScreen<Data> {
  protected abstract announcement(): Announcement;
  /**
   * Called only when `checkFree` has agreed; otherwise the tap on the start button begins nothing.
   */
  protected abstract startExam(): void;

  render() {
    const { game, heading, minutes, questions, rule } = this.announcement();
    const actions = (
      <>
        <Button name="btn_left" variant="secondary" onTap={() => this.close()}>
          稍后再考
        </Button>
        <Button name="btn_right" onTap={() => this.closeAfter(() => CGameMgr.checkFree() && this.startExam())}>
          开始考核
        </Button>
      </>
    );
    // The number of questions is compared with undefined, so 0 would still be printed. With 30
    // minutes and 20 questions the line reads 考核时间：30分钟，共20题.
    return (
      <Dialog wide title="考前须知" actions={actions}>
        <Column align="center" gap={16}>
          <Emblem kind={game} size={140} />
          <Text name="label_level" size="l" bold center>
            {heading}
          </Text>
          <Line gap={8}>
            <Timer size={30} aria-hidden />
            <Text name="label_time" tone="teal">
              考核时间：{minutes}分钟{questions !== undefined && `，共${questions}题`}
            </Text>
          </Line>
        </Column>
        <p class={css.rule} data-name="label_info">
          {rule}
        </p>
      </Dialog>
    );
  }
}

export abstract class UIExamRule extends QuietScreen {
  /**
   * Joined with line breaks into one paragraph, so the lines stay apart only as long as the `rule`
   * style preserves white space.
   */
  protected abstract readonly lines: readonly string[];

  render() {
    const close = (
      <Button name="btn_refuse" onTap={() => this.close()}>
        知道了
      </Button>
    );
    return (
      <Dialog wide title="考核规则" actions={close}>
        <p class={css.rule} data-name="label_info">
          {this.lines.join('\n')}
        </p>
      </Dialog>
    );
  }
}

/**
 * What a subclass decides about the result. `passed` picks the seal and its style, and also
 * whether the certificate is offered.
 */
export interface Verdict {
  passed: boolean;
  /** Stands in place of the seal. */
  emblem?: ComponentChildren;
  headline: string;
  line: string;
  /** The score. */
  detail?: ComponentChildren;
  /** Offered after a pass. */
  onCertificate?: () => unknown;
  /**
   * Offers the certificate after a fail too. It has no effect without `onCertificate`.
   */
  certificateAfterFail?: boolean;
}

/** The result lies over the play screen, and every way of leaving it closes both. */
export abstract class UIExamOver<Data> extends QuietScreen<Data> {
  /**
   * Must be the name under which the play screen was opened, as `leave` closes it by that name.
   */
  protected abstract readonly playScreen: ScreenName;
  protected abstract verdict(): Verdict;

  /**
   * Sent through `leave`, so that the back press does not uncover the board of an exam that is
   * over.
   */
  override onBackPress(): void {
    this.leave();
  }

  protected leave(): void {
    uicenter.closeIfOpen(this.playScreen);
    this.close();
  }

  render() {
    const { passed, emblem, headline, line, detail, onCertificate, certificateAfterFail } = this.verdict();
    // Capitalised because JSX takes a lower-case name for an HTML element.
    const Seal = passed ? Award : CloudRain;
    // The certificate button needs a handler and either a pass or `certificateAfterFail`. A fail
    // without that flag leaves only the button for leaving, even if a handler was given.
    const footer = (
      <>
        <Button name="btn_leave" variant="light" onTap={() => this.leave()}>
          离开
        </Button>
        {(passed || certificateAfterFail) && onCertificate && (
          <Button name="btn_certificate" onTap={onCertificate}>
            查看证书
          </Button>
        )}
      </>
    );
    // Only a null or undefined emblem falls back to the seal.
    return (
      <Page tone="teal" footer={footer} bodyClass={css.result}>
        {emblem ?? (
          <span class={cx(css.seal, passed && css.passed)}>
            <Seal size={150} strokeWidth={1.3} aria-hidden />
          </span>
        )}
        <h1 class={css.headline}>{headline}</h1>
        <Card class={css.verdict}>
          <Text name="label_result" size="l" bold center>
            {line}
          </Text>
          {detail}
        </Card>
      </Page>
    );
  }
}

export function Score({ value }: { value: number }) {
  return (
    <span class={css.score} data-name="label_score">
      {value}分
    </span>
  );
}
