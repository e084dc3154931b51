/*
 * Makes the agreement that a login screen holds, and draws its tick with links to the two
 * documents. The same Agreement must go to the tick and to the login check, or ticking would not
 * count.
 */
import { DApp } from '#core/config/build.ts';
import { Agreement, AgreementTick, PageLink } from '#ui/widgets/agreement.tsx';

export function loginTerms(): Agreement {
  return new Agreement('请查看并同意用户协议与隐私政策!');
}

export function TermsTick(props: { of: Agreement; boxName: string }) {
  return (
    <AgreementTick {...props} caption="我已详细阅读并同意">
      <PageLink name="label_user_rule" url={DApp.urlAgreement}>
        用户服务协议
      </PageLink>
      和
      <PageLink name="label_privacy" url={DApp.urlPrivacypolicy}>
        隐私政策
      </PageLink>
    </AgreementTick>
  );
}
