/*
 * Turns an audit status into a page with an icon, a tone and a title. A single table holds these
 * looks, and both the page and the short status text read from it, so the two cannot disagree on a
 * title. The status then picks the extra line: a request for patience while waiting, or the reason
 * after a refusal.
 */
import { BadgeCheck, CircleX, Hourglass } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { AuditStatus } from '#protocol/sudoku-exams.ts';
import { Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Outcome } from '#ui/widgets/outcome.tsx';
import css from './exams.module.css';

const LOOKS = new Map([
  [AuditStatus.waiting, { icon: Hourglass, tone: 'gold' as const, title: '审核中' }],
  [AuditStatus.passed, { icon: BadgeCheck, tone: 'teal' as const, title: '已认证' }],
  [AuditStatus.refused, { icon: CircleX, tone: 'cinnabar' as const, title: '审核未通过' }],
]);

/**
 * Gives undefined for a status that the table lacks, so a caller must allow for no text.
 */
export const auditText = (status: AuditStatus) => LOOKS.get(status)?.title;

interface AuditPageProps {
  title: string;
  status: AuditStatus | undefined;
  /** Shown after a refusal. */
  reason: string | undefined;
  /**
   * Drawn whatever the status is, while the children need a status with a look.
   */
  footer?: ComponentChildren;
  children?: ComponentChildren;
}

/** Where an application stands. A status that it does not know leaves the page empty. */
export function AuditPage({ title, status, reason, footer, children }: AuditPageProps) {
  const look = status !== undefined && LOOKS.get(status);
  return (
    <Page title={title} footer={footer}>
      {look && (
        <>
          <Outcome {...look} iconName="img_state" titleName="label_state">
            {status === AuditStatus.waiting && <Text tone="soft">资料已提交，请耐心等待</Text>}
            {status === AuditStatus.refused && reason && (
              <Text name="label_reason" class={css.lines} center>
                {reason}
              </Text>
            )}
          </Outcome>
          {children}
        </>
      )}
    </Page>
  );
}
