package com.kelvaro.app;

import android.os.Bundle;
import android.webkit.WebSettings;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    public void onCreate(Bundle savedInstanceState) {
        registerPlugin(PhonePlugin.class);
        registerPlugin(InstallerPlugin.class);
        super.onCreate(savedInstanceState);
        if (getBridge() == null) return;
        // the page enlarges its texts by itself, as much as the phone has enlarged the medium size
        WebSettings settings = getBridge().getWebView().getSettings();
        settings.setTextZoom(100);
        settings.setDefaultFontSize(Math.round(16 * getResources().getConfiguration().fontScale));
    }
}
